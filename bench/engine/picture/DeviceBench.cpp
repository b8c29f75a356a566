#include <benchmark/benchmark.h>

#include <random>

#include "engine/picture/Device.h"
#include "engine/picture/Sprite.h"

namespace kelpo {

namespace {

// A texture full of round patches, each 64 pixels across.
std::shared_ptr<const Texture> Patches(int side) {
  Image image(side, side);
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      const int dx = x % 64 - 32;
      const int dy = y % 64 - 32;
      if (dx * dx + dy * dy < 900) image.At(x, y) = {120, 200, 90, 255};
    }
  }
  return std::make_shared<Texture>(std::move(image));
}

// 1280 x 720: a ground, 500 sprites of 20 atlases, and 60 figures of 20 parts, each with its own texture.
void DrawArena(benchmark::State& state) {
  Device device("bench", 1280, 720, true);
  DrawList list;
  const auto ground = Sprite::Whole(std::make_shared<Texture>(Image(2048, 1152, {60, 90, 70, 255})));
  std::vector<std::shared_ptr<const Texture>> atlases;
  for (int i = 0; i < 80; ++i) atlases.push_back(Patches(512));
  const auto patch = [&](std::size_t atlas) {
    return Sprite{.Texture = atlases[atlas], .X = 64, .Y = 64, .Width = 64, .Height = 64};
  };
  const bool isDrawn = state.range(0) != 0;

  for (auto _ : state) {
    std::minstd_rand random(1);
    const auto place = [&random](float turn) {
      return Affine{
          {1, turn}, {-turn, 1}, {static_cast<float>(random() % 1230), static_cast<float>(random() % 680)}};
    };
    list.Begin(device.Textures(), 1);
    DrawSprite(list, *ground, {}, {0, 0, 1280, 720}, Color::White);
    for (std::size_t i = 0; i < 560; ++i) {
      if (i % 9 == 0 && i < 540) {
        const Sprite part = patch(20 + i / 9);
        const Affine figure = place(0.2f);
        for (int slot = 0; slot < 20; ++slot) {
          const auto shift = static_cast<float>(slot * 4);
          DrawSprite(list, part, figure, {shift / 2, shift, 30, 30}, {Color::White, Color{0.1f, 0, 0, 1}});
        }
      } else {
        DrawSprite(list, patch(i % 20), place(0), {0, 0, 48, 48}, Color::White);
      }
    }
    if (isDrawn) {
      device.Draw(list, {.Area = {0, 0, 1280, 720}});
      device.Show();
    }
  }
}
BENCHMARK(DrawArena)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

}  // namespace kelpo
