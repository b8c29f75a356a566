#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <optional>
#include <random>

#include "engine/picture/Camera.h"
#include "engine/picture/Device.h"
#include "engine/picture/SortingGroup.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/skeleton/SkeletonReader.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {
namespace {

// A picture full of round patches, each 64 pixels across, and one atlas with a sprite.
std::shared_ptr<SpriteAtlas> Patches() {
  Image image(512, 512);
  for (int y = 0; y < 512; ++y) {
    for (int x = 0; x < 512; ++x) {
      const int dx = x % 64 - 32;
      const int dy = y % 64 - 32;
      if (dx * dx + dy * dy < 900) image.At(x, y) = {120, 200, 90, 255};
    }
  }
  return SpriteAtlas::Read(R"({"sprites": {"patch": {"area": [64, 64, 64, 64]}}})",
                           std::make_shared<Texture>(std::move(image)), "patches");
}

// 20 bones in a row, each with a picture, all moving.
std::shared_ptr<SkeletonData> Walker() {
  std::string bones = R"({"name": "b0"})";
  std::string slots;
  std::string attachments;
  std::string curves;
  for (int i = 1; i <= 20; ++i) {
    const char* comma = i > 1 ? ", " : "";
    bones += fmt::format(R"(, {{"name": "b{}", "parent": "b{}", "at": [3, 8]}})", i, i / 2);
    slots += fmt::format(R"({0}{{"name": "s{1}", "bone": "b{1}", "attachment": "patch"}})", comma, i);
    attachments += fmt::format(R"({}"s{}": {{"patch": {{"scale": [0.5, 0.5]}}}})", comma, i);
    curves += fmt::format(R"({}"b{}": {{"angle": [[0, 0], [0.3, 25], [0.6, 0]]}})", comma, i);
  }
  auto data = std::make_shared<SkeletonData>();
  ReadSkeleton(fmt::format(R"({{"bones": [{}], "slots": [{}], "skins": {{"default": {{{}}}}},
                              "animations": {{"walk": {{"bones": {{{}}}}}}}}})",
                           bones, slots, attachments, curves),
               "walker", {Patches()}, 0.01f, *data);
  return data;
}

// A ground, 500 sprites and 60 walking skeletons, each with a texture of its own.
void Arena(benchmark::State& state) {
  std::optional<Device> device;
  if (state.range(0) != 0) device.emplace("bench", 1280, 720, true);
  Stage stage;
  stage.Add("Eye").Add<Camera>().Size = 3.6f;
  std::minstd_rand random(1);
  const auto place = [&random](SceneObject& object) {
    const auto x = static_cast<float>(random() % 1200) / 100 - 6;
    const auto y = static_cast<float>(random() % 650) / 100 - 3.5f;
    object.Transform().LocalPosition = {x, y, 0};
  };

  auto& ground = stage.Add("Ground").Add<SpriteRenderer>();
  ground.Sprite = Sprite::Whole(std::make_shared<Texture>(Image(1280, 720, {60, 90, 70, 255})));
  ground.SortingOrder = -4;
  std::vector<std::shared_ptr<SpriteAtlas>> atlases(20);
  for (auto& atlas : atlases) atlas = Patches();
  for (std::size_t i = 0; i < 500; ++i) {
    SceneObject& object = stage.Add("Sprite");
    place(object);
    object.Add<SpriteRenderer>().Sprite = atlases[i % 20]->Sprites().front();
  }
  for (int i = 0; i < 60; ++i) {
    SceneObject& object = stage.Add("Skeleton");
    place(object);
    auto& animation = object.Add<SkeletonAnimation>();
    animation.Data = Walker();
    animation.Animation = "walk";
    object.Add<SkeletonRenderer>();
    object.Add<SortingGroup>();
  }
  for (int i = 0; i < 3; ++i) {  // textures and shaders come with the first frame
    stage.RunFrame(16ms);
    if (device) device->Show();
  }
  for (auto _ : state) {
    stage.RunFrame(16ms);
    if (device) device->Show();
  }
}
BENCHMARK(Arena)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace kelpo
