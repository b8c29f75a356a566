#pragma once

namespace kelpo {

struct ScreenServices;

// The list of all screens: their templates, their layers, and how long they are kept.
void AddScreens(const ScreenServices& services);

}  // namespace kelpo
