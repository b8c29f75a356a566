#pragma once

namespace kelpo {

// Makes the table of everything that crosses the wire of a match known: the number of each type and the keys
// of its members. The same table stands on the server. Comes first at start-up.
void RegisterWireTable();

}  // namespace kelpo
