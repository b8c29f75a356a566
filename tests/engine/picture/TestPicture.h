#pragma once

#include "engine/picture/Device.h"

namespace kelpo {

// A hidden device where one unit is one pixel.
struct TestPicture {
  explicit TestPicture(int width = 64, int height = 64) : Screen("test", width, height, true) {
    List.Begin(Screen.Textures(), 1);
  }

  // Draws what the list holds onto black. The rows of the result count from the top.
  Image Draw() {
    const Rect area{0, 0, static_cast<float>(Screen.Width()), static_cast<float>(Screen.Height())};
    Screen.Draw(List, {.Area = area, .Background = Color::Black});
    return Screen.Read();
  }

  Device Screen;
  DrawList List;
};

inline void PrintTo(const Pixel& pixel, std::ostream* out) {
  *out << '(' << +pixel.Red << ' ' << +pixel.Green << ' ' << +pixel.Blue << ' ' << +pixel.Alpha << ')';
}

constexpr Pixel Black{0, 0, 0, 255};
constexpr Pixel White{255, 255, 255, 255};
constexpr Pixel Red{255, 0, 0, 255};
constexpr Pixel Green{0, 255, 0, 255};

}  // namespace kelpo
