#pragma once

namespace kelpo {

// Makes all components of screens known by their names, and the game events that they can name.
void RegisterUIComponents();

}  // namespace kelpo
