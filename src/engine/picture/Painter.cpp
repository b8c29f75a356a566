#include "engine/picture/Painter.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "engine/picture/Camera.h"
#include "engine/picture/Device.h"
#include "engine/picture/Line.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/SortingGroup.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "foundation/LogManager.h"

namespace kelpo {

namespace {

constexpr Vector2 SizeWithoutScreen{1280, 720};
constexpr int Top = 0;  // the group of what is in no group; _groups[i] has the number i + 1

Vector2 SizeOf(const Texture& texture) {
  return {static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
}

}  // namespace

// A renderer that fails is left out; the others are drawn.
template <typename Work>
bool Painter::Try(Renderer& renderer, Work work) {
  if (renderer._hasFailed) return false;
  try {
    return work();
  } catch (const std::exception& error) {
    renderer._hasFailed = true;
    Error(LogOf<Painter>(), fmt::format("\"{}\" can't be drawn.", renderer.Owner().Path()), error);
    return false;
  }
}

Painter::Painter(Stage& stage) : _stage(stage) {
  stage.Every(FrameStep::Drawing, [this] { DrawCameras(); });
  stage.Every(FrameStep::Drawn, [this] { DrawOverlays(); });
}

Camera* Painter::MainCamera() const {
  const auto main =
      std::find_if(_cameras.begin(), _cameras.end(), [](const Camera* c) { return c->Target == nullptr; });
  return main == _cameras.end() ? nullptr : *main;
}

Vector2 Painter::ScreenSize() const {
  const Device* device = Device::Current();
  if (device == nullptr) return SizeWithoutScreen;
  return {static_cast<float>(device->Width()), static_cast<float>(device->Height())};
}

void Painter::DrawCameras() {
  std::stable_sort(_cameras.begin(), _cameras.end(),
                   [](const Camera* a, const Camera* b) { return a->Depth < b->Depth; });
  for (const Camera* camera : _cameras) Draw(*camera, camera->Target.get());
}

void Painter::Draw(const Camera& camera, const Texture* target) {
  const Vector2 pixels = target != nullptr ? SizeOf(*target) : ScreenSize();
  const Rect area = camera.AreaFor(pixels);
  Sort(area, camera.Mask);

  Device* device = Device::Current();
  if (device == nullptr || (target == nullptr && !device->IsSeen())) return;
  _list.Begin(device->Textures(), pixels.y / area.height);
  DrawMembers(Top);
  if (LightAt && camera.Target == nullptr) _list.Shade([&](Vector2 at) { return LightAt(at, area); });
  device->Draw(_list, {.Area = area, .Background = camera.Background, .Target = target});
}

// Collects what the camera sees and sorts it, each group by itself.
void Painter::Sort(const Rect& area, int mask) {
  _entries.clear();
  PlaceGroups();
  int number = 0;
  for (Renderer* renderer : _renderers) {
    ++number;
    const SceneObject& object = renderer->Owner();
    if ((mask >> object.Layer() & 1) == 0) continue;
    if (!Try(*renderer, [&] { return renderer->Bounds().Overlaps(area); })) continue;
    renderer->_seenInFrame = _stage.Clock.Frame;
    _entries.push_back({GroupAbove(&object), renderer->SortingLayer, renderer->SortingOrder,
                        object.Transform().ToWorld().Origin.y, number, renderer, Top});
  }
  std::sort(_entries.begin(), _entries.end(), [](const Entry& a, const Entry& b) {
    return std::tie(a.ParentGroup, a.Layer, a.Order, b.Height, a.Number) <
           std::tie(b.ParentGroup, b.Layer, b.Order, a.Height, b.Number);
  });

  _firstEntryOfGroup.assign(_groups.size() + 2, 0);
  for (const Entry& entry : _entries) ++_firstEntryOfGroup[static_cast<std::size_t>(entry.ParentGroup) + 1];
  for (std::size_t i = 1; i < _firstEntryOfGroup.size(); ++i)
    _firstEntryOfGroup[i] += _firstEntryOfGroup[i - 1];
}

void Painter::PlaceGroups() {
  _groupOf.clear();
  for (std::size_t i = 0; i < _groups.size(); ++i)
    _groupOf.emplace(&_groups[i]->Owner(), static_cast<int>(i) + 1);
  for (std::size_t i = 0; i < _groups.size(); ++i) {
    const SortingGroup* group = _groups[i];
    const SceneObject& object = group->Owner();
    const int own = static_cast<int>(i) + 1;
    if (_groupOf.at(&object) != own) continue;  // an object with two groups counts once
    _entries.push_back({GroupAbove(object.Parent()), group->SortingLayer, group->SortingOrder,
                        object.Transform().ToWorld().Origin.y + group->SortingOffset, -own, nullptr, own});
  }
}

int Painter::GroupAbove(const SceneObject* object) const {
  for (; object != nullptr && !_groupOf.empty(); object = object->Parent()) {
    const auto group = _groupOf.find(object);
    if (group != _groupOf.end()) return group->second;
  }
  return Top;
}

void Painter::DrawMembers(int group) {
  const auto first = static_cast<std::size_t>(group);
  for (std::size_t i = _firstEntryOfGroup[first]; i < _firstEntryOfGroup[first + 1]; ++i) {
    const Entry& entry = _entries[i];
    if (entry.Shown != nullptr) {
      Try(*entry.Shown, [&] { return entry.Shown->Draw(_list), true; });
    } else {
      const bool isShining = _list.IsShining();
      _list.SetShining(isShining || _groups[static_cast<std::size_t>(entry.Group) - 1]->Shines);
      DrawMembers(entry.Group);
      _list.SetShining(isShining);
    }
  }
}

void Painter::DrawLine(Vector2 from, Vector2 to, const Color& color) { _lines.push_back({from, to, color}); }

void Painter::DrawOverlays() {
  Device* device = Device::Current();
  if (device != nullptr && !device->IsSeen()) device = nullptr;
  const Camera* camera = MainCamera();
  const Vector2 pixels = ScreenSize();
  if (device != nullptr && camera != nullptr && !_lines.empty()) {
    const Rect area = camera->AreaFor(pixels);
    const float pixel = area.height / pixels.y;
    _list.Begin(device->Textures(), 1 / pixel);
    for (const Line& line : _lines) {
      const Vector2 ends[] = {line.From, line.To};
      kelpo::DrawLine(_list, ends, {pixel, pixel, line.Color, line.Color});
    }
    device->Draw(_list, {.Area = area});
  }
  _lines.clear();
  if (device == nullptr) return;

  _list.Begin(device->Textures(), 1);
  for (const auto& [layer, draw] : _screens) draw(_list);
  const std::optional<Color> background = camera == nullptr ? std::optional(Color::Black) : std::nullopt;
  device->Draw(_list, {.Area = {0, 0, pixels.x, pixels.y}, .Background = background});
}

}  // namespace kelpo
