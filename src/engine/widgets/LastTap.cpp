#include "engine/widgets/LastTap.h"

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

namespace {

constexpr float DoubleTapDistance = 60;  // on the canvas
constexpr double DoubleTapTime = 0.3;    // seconds from the first tap's end to the second one's beginning
constexpr double LongestRow = 1.2;       // seconds; then quick taps press what the first one has opened

}  // namespace

void LastTap::Set(const Handle<SceneObject>& pressed, Vector2 pixel) {
  _pressed = pressed;
  _pixel = pixel;
  _opened = _end = _stage.Clock.UnscaledTime;
}

void LastTap::Update() {
  if (IsRecent() && IsLoading()) _opened = _end = _stage.Clock.UnscaledTime;
}

bool LastTap::Absorb(Vector2 pixel, const Canvas& canvas) {
  const Vector2 way = canvas.FromScreen(pixel) - canvas.FromScreen(_pixel);
  const bool isRepeated = IsRecent() && StartOfFrame() < _opened + LongestRow &&
                          way.Magnitude() < DoubleTapDistance && !IsPressableAt(_pressed, _pixel);
  if (isRepeated) _end = _stage.Clock.UnscaledTime;
  return isRepeated;
}

// Touches may be as old as the frame, which takes long if the last tap has opened a screen.
double LastTap::StartOfFrame() const { return _stage.Clock.UnscaledTime - _stage.Clock.UnscaledDelta; }

bool LastTap::IsRecent() const { return StartOfFrame() - _end < DoubleTapTime; }

bool LastTap::IsLoading() const {
  const Canvas* canvas = _stage.The<Canvases>().Find(_pixel).Canvas;
  return canvas != nullptr && canvas->Owner().GetBelow<IPressable>() == nullptr;
}

}  // namespace kelpo
