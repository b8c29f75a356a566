#include <benchmark/benchmark.h>

#include "engine/stage/ObjectTemplate.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"

namespace kelpo {
namespace {

class Walker final : public Component {
  void OnUpdate() override {
    Transform& transform = Owner().Transform();
    transform.LocalPosition = transform.LocalPosition + Vector3{0.01f, 0, 0};
  }
};

// A frame with this number of moving objects, each with a child, like the things in a match.
void FrameOfWalkers(benchmark::State& state) {
  Stage stage;
  for (int i = 0; i < state.range(0); ++i) {
    SceneObject& walker = stage.Add("Walker");
    walker.Add<Walker>();
    walker.AddChild("Shadow");
  }
  for (auto _ : state) stage.RunFrame(16ms);
}
BENCHMARK(FrameOfWalkers)->Arg(500)->Unit(benchmark::kMicrosecond);

SceneObject& AddRow(SceneObject& parent) {
  SceneObject& row = parent.AddChild("Row");
  row.Add<RectTransform>();
  row.Add<Picture>();
  row.Add<Button>();
  for (const char* name : {"Icon", "Frame"}) row.AddChild(name).Add<Picture>().Owner().Add<RectTransform>();
  row.AddChild("Text").Add<Label>().Owner().Add<RectTransform>();
  return row;
}

// A frame of a screen with a list of this length. Each row is a button with two pictures and a text.
void FrameOfWidgets(benchmark::State& state) {
  Stage stage;
  SceneObject& canvas = stage.Add("Canvas");
  canvas.Add<Canvas>();
  canvas.Add<LayoutGroup>().Kind = LayoutKind::Column;
  for (int i = 0; i < state.range(0); ++i) AddRow(canvas);
  for (auto _ : state) stage.RunFrame(16ms);
}
BENCHMARK(FrameOfWidgets)->Arg(100)->Unit(benchmark::kMicrosecond);

void CloneAndDestroyARow(benchmark::State& state) {
  Stage stage;
  SceneObject& top = stage.Add("Top");
  const SceneObject& row = AddRow(top);
  for (auto _ : state) {
    row.Clone(top).Destroy();
    stage.RunFrame(16ms);
  }
}
BENCHMARK(CloneAndDestroyARow)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
