#pragma once

namespace kelpo {

struct ScreenServices;

// Makes known what their templates are made of, before any is loaded.
void RegisterScreenComponents();

// The list of all screens: their templates, their layers, and how long they are kept.
void AddScreens(const ScreenServices& services);

}  // namespace kelpo
