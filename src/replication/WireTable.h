#pragma once

namespace kelpo {

// Registers the table of everything that a match sends: the id of each type and the keys of its members. The
// server has the same table. Call it first at start-up.
void RegisterWireTable();

}  // namespace kelpo
