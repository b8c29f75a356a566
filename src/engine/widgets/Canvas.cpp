#include "engine/widgets/Canvas.h"

#include <algorithm>

#include "engine/picture/DrawList.h"
#include "engine/picture/Painter.h"
#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/ClipArea.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

void Canvas::OnEnable() {
  Owner().Stage().The<Pointers>();  // creates it, so that touches reach the widgets
  Canvases& all = Owner().Stage().The<Canvases>();
  if (std::find(all._canvases.begin(), all._canvases.end(), this) == all._canvases.end())
    all._canvases.emplace_back(this);
  all.Fit();
}

void Canvas::Change() {
  if (IsOn()) Owner().Stage().The<Canvases>().Fit();
}

void Canvas::Fit(Vector2 screen) {
  _screen = screen;
  _scale = std::min(screen.x / Reference->x, screen.y / Reference->y);
  Owner().GetOrAdd<RectTransform>().SetSize(screen / _scale);
}

Vector2 Canvas::FromScreen(Vector2 pixel) const { return (pixel - _screen / 2) / _scale; }
Vector2 Canvas::ToScreen(Vector2 point) const { return point * _scale + _screen / 2; }

template <typename Visit>
void Canvas::Walk(const SceneObject& object, Inherited inherited, Visit& visit) const {
  if (!object.IsActiveInTree()) return;
  const ClipArea* clip = nullptr;
  for (const auto& component : object.Components()) {
    if (!component->IsOn()) continue;
    if (auto* group = ComponentAs<CanvasGroup>(*component)) {
      inherited.Alpha *= group->Alpha;
      inherited.IsInteractable = inherited.IsInteractable && group->IsInteractable;
    } else if (auto* graphic = ComponentAs<Graphic>(*component)) {
      visit(*graphic, inherited);
    } else if (clip == nullptr) {
      clip = ComponentAs<ClipArea>(*component);
    }
  }
  if (clip != nullptr && object.RectTransform() != nullptr) {
    const Rect area = Affine::Of(object.Transform().ToWorld()).BoundsOf(object.RectTransform()->Area());
    inherited.Clip = inherited.Clip ? inherited.Clip->Intersect(area).value_or(Rect{}) : area;
  }
  for (const auto& child : object.Children()) Walk(*child, inherited, visit);
}

void Canvas::Draw(DrawList& list) const {
  const Affine toScreen{{_scale, 0}, {0, _scale}, _screen / 2};
  const auto draw = [&](Graphic& graphic, const Inherited& inherited) {
    if (inherited.Alpha * graphic.Color->a * graphic.Shade.a <= 0) return;
    list.SetClip(inherited.Clip ? std::optional(toScreen.BoundsOf(*inherited.Clip)) : std::nullopt);
    const Color color =
        graphic.Color->RGBMultiplied(graphic.Shade).WithAlpha(graphic.Shade.a * inherited.Alpha);
    graphic.Draw(list, toScreen * Affine::Of(graphic.Owner().Transform().ToWorld()), color);
  };
  Walk(Owner(), {}, draw);
  list.SetClip({});
}

Graphic* Canvas::Find(Vector2 point) const {
  Graphic* found = nullptr;
  const auto look = [&](Graphic& graphic, const Inherited& inherited) {
    if (!graphic.CatchesPointer || !inherited.IsInteractable) return;
    if (inherited.Clip && !inherited.Clip->Contains(point)) return;
    const RectTransform* rect = graphic.Owner().RectTransform();
    if (rect != nullptr && rect->Contains(point)) found = &graphic;
  };
  Walk(Owner(), {}, look);
  return found;
}

Canvases::Canvases(Stage& stage) : _stage(stage) {
  stage.The<Painter>().AddScreen([this](DrawList& list) {
    for (const auto& canvas : _canvases) canvas->Draw(list);
  });
  for (const FrameStep step : {FrameStep::Input, FrameStep::Layout}) stage.Every(step, [this] { Fit(); });
}

void Canvases::Fit() {
  std::erase_if(_canvases, [](const auto& canvas) { return !canvas || !canvas->IsOn(); });
  std::stable_sort(_canvases.begin(), _canvases.end(),
                   [](const auto& a, const auto& b) { return a->Order < b->Order; });
  for (const auto& canvas : _canvases) canvas->Fit(_stage.The<Painter>().ScreenSize());
}

Canvases::Found Canvases::Find(Vector2 pixel) const {
  for (auto known = _canvases.rbegin(); known != _canvases.rend(); ++known) {
    if (!*known) continue;
    if (Graphic* found = (*known)->Find((*known)->FromScreen(pixel))) return {found, known->Get()};
  }
  return {};
}

}  // namespace kelpo
