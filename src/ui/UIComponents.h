#pragma once

namespace kelpo {

// Registers all components that screens use in their templates, and the game events that these can name.
void RegisterUIComponents();

}  // namespace kelpo
