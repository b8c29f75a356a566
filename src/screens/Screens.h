#pragma once

namespace kelpo {

struct ScreenServices;

// Registers the components of the screens' templates. To be called before a template is loaded.
void RegisterScreenComponents();

// Registers all screens, with their templates and layers.
void AddScreens(const ScreenServices& services);

}  // namespace kelpo
