#include "engine/widgets/Pointers.h"

#include <type_traits>
#include <utility>
#include <vector>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"

namespace kelpo {

namespace {

constexpr float DragDistance = 22;  // on the canvas; about 1.3 mm on a phone

template <typename T, typename... Argument>
void Call(Handle<SceneObject> object, void (T::*call)(Argument...),
          std::type_identity_t<Argument>... argument) {
  if (!object) return;
  std::vector<Handle<Component>> components;
  for (const auto& component : object->Components()) components.emplace_back(component.get());
  for (const auto& handle : components) {
    Component* component = handle.Get();
    auto* listener = dynamic_cast<T*>(component);
    if (listener == nullptr || !component->IsOn()) continue;
    try {
      (listener->*call)(argument...);
    } catch (const std::exception& error) {
      component->LogFailure(error);
    }
  }
}

}  // namespace

bool IsPressableAt(const Handle<SceneObject>& object, Vector2 pixel) {
  if (!object) return false;
  const Graphic* touched = object->Stage().The<Canvases>().Find(pixel).Graphic;
  return touched != nullptr && NextAbove<IPressable>(&touched->Owner()) == object.Get();
}

Pointers::Pointers(Stage& stage) : _stage(stage), _lastTap(stage) {
  stage.The<UserInput>();
  stage.The<Canvases>();
  stage.Every(FrameStep::Input, [this] { Update(); });
}

void Pointers::Update() {
  const UserInput& input = _stage.The<UserInput>();
  for (const Touch& touch : input.TouchChanges()) Process(touch);
  _lastTap.Update();

  const Graphic* below = _stage.The<Canvases>().Find(input.MousePosition()).Graphic;
  SceneObject* object = below == nullptr ? nullptr : &below->Owner();
  if (Find(UserInput::Mouse) == nullptr) Hover(NextAbove<IPressable>(object));
  if (!(input.Wheel() == Vector2{}))
    Call(NextAbove<IScrollable>(object), &IScrollable::OnScroll, input.Wheel());
}

void Pointers::PressWithRestingFingers(SceneObject& object) {
  for (const Touch& touch : _stage.The<UserInput>().Touches()) {
    if (touch.Phase >= TouchPhase::Ended) continue;
    const auto held = Find(touch.Finger);
    const bool isFree = held == nullptr || (!held->Pressed && !held->Dragged);
    if (held != nullptr && held->Pressed == &object) {
      Call(held->Pressed, &IPressable::OnPress, Pointer{touch.Finger, held->Position});
    } else if (isFree && touch.Finger != UserInput::Mouse && IsPressableAt(&object, touch.Position)) {
      Begin(touch);
    }
  }
}

SceneObject* Pointers::LastPressed() const { return _lastPressed.Get(); }

void Pointers::Process(const Touch& touch) {
  if (touch.Phase == TouchPhase::Began) return Begin(touch);
  const std::shared_ptr<Held> held = Find(touch.Finger);
  if (held == nullptr) return;
  if (!held->Canvas) return void(_held.erase(touch.Finger));  // the screen has closed

  const Vector2 position = held->Canvas->FromScreen(touch.Position);
  const bool isOver = IsPressableAt(held->Pressed, touch.Position);
  if (touch.Phase == TouchPhase::Moved) {
    Follow(held, position, isOver);
  } else if (touch.Phase != TouchPhase::Stationary) {
    held->Position = position;
    held->IsOver = isOver && touch.Phase == TouchPhase::Ended;
    if (held->IsOver) _lastTap.Set(held->Pressed, touch.Position);
    Release(touch.Finger, touch.Phase == TouchPhase::Canceled);
  }
}

void Pointers::Begin(const Touch& touch) {
  const auto [graphic, canvas] = _stage.The<Canvases>().Find(touch.Position);
  _lastPressed = graphic == nullptr ? nullptr : &graphic->Owner();
  if (graphic == nullptr) return;
  if (!graphic->CatchesQuickTaps && _lastTap.Absorb(touch.Position, *canvas)) return;
  const Handle<Canvas> itsCanvas(canvas);
  Press(touch.Finger, graphic->Owner(), canvas->FromScreen(touch.Position));
  if (const auto held = Find(touch.Finger)) held->Canvas = itsCanvas;
}

void Pointers::Press(int finger, SceneObject& target, Vector2 position) {
  if (finger == UserInput::Mouse) Hover(NextAbove<IPressable>(&target));  // it may have arrived just now
  const auto held = std::make_shared<Held>();
  held->Finger = finger;
  held->Pressed = NextAbove<IPressable>(&target);
  held->Dragged = NextAbove<IDraggable>(&target);
  if (held->Dragged && held->Dragged->Get<IDraggable>()->StopGliding()) held->Pressed = nullptr;
  held->Start = held->Position = position;
  _held[finger] = held;
  Call(held->Pressed, &IPressable::OnPress, Pointer{finger, position});
}

void Pointers::Move(int finger, Vector2 position) {
  if (const auto held = Find(finger)) Follow(held, position, true);
}

void Pointers::Follow(const std::shared_ptr<Held>& held, Vector2 position, bool isOver) {
  const Pointer pointer{held->Finger, position, position - held->Position};
  held->Position = position;
  if (std::exchange(held->IsOver, isOver) != isOver) Call(held->Pressed, &IPressable::OnHover, isOver);

  if (!held->IsDragging) {
    const bool takesOver = held->Pressed && !(held->Pressed == held->Dragged);
    if (!held->Dragged || (takesOver && Vector2::Distance(held->Start, position) < DragDistance)) return;
    held->IsDragging = true;
    if (takesOver) {
      const Handle<SceneObject> released = std::exchange(held->Pressed, nullptr);
      Call(released, &IPressable::OnRelease, pointer);
      if (held->Finger != UserInput::Mouse) Call(released, &IPressable::OnHover, false);
    }
  }
  Call(held->Dragged, &IDraggable::OnDrag, pointer);
}

void Pointers::Release(int finger, bool isCanceled) {
  const std::shared_ptr<Held> held = Find(finger);
  if (held == nullptr) return;
  _held.erase(finger);
  const Pointer pointer{finger, held->Position, {}, isCanceled};
  if (held->IsDragging) Call(held->Dragged, &IDraggable::OnDragEnd, pointer);
  Call(held->Pressed, &IPressable::OnRelease, pointer);
  if (held->IsOver && !isCanceled) Call(held->Pressed, &IPressable::OnClick);
  if (finger != UserInput::Mouse) Call(held->Pressed, &IPressable::OnHover, false);
}

void Pointers::Hover(SceneObject* object) {
  if (_hovered == object) return;
  Call(std::exchange(_hovered, object), &IPressable::OnHover, false);
  Call(_hovered, &IPressable::OnHover, true);
}

std::shared_ptr<Pointers::Held> Pointers::Find(int finger) const {
  const auto held = _held.find(finger);
  return held == _held.end() ? nullptr : held->second;
}

}  // namespace kelpo
