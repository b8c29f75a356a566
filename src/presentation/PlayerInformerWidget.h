#pragma once

#include <algorithm>
#include <string>

#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/TextRenderer.h"
#include "engine/stage/Clock.h"
#include "engine/stage/Component.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

// How full something is: green, and red when it is nearly gone.
class PlayerInformerHealthWidget final : public Component {
 public:
  Field<float> FillAmount{this, "FillAmount", 1, &PlayerInformerHealthWidget::Show};
  Field<float> CriticalAmount{this, "CriticalAmount", 0.2f};
  Field<Color> NormalColor{this, "NormalColor", Color::White};
  Field<Color> CriticalColor{this, "CriticalColor", Color::White};
  Field<Handle<SpriteRenderer>> Fill{this, "Fill"};
  Field<Handle<Transform>> Pivot{this, "Pivot"};

 private:
  void OnWake() override { Show(); }
  void Show() {
    FillAmount.Store(std::clamp(FillAmount(), 0.0f, 1.0f));
    Pivot->LocalScale = {FillAmount, 1, 1};
    Fill->Color = FillAmount <= CriticalAmount ? CriticalColor : NormalColor;
  }
};

// The clips of the weapon in hand. It shakes when somebody shoots with none.
class PlayerInformerClipsWidget final : public Component {
 public:
  Field<int> ClipsCount{this, "ClipsCount", 1, &PlayerInformerClipsWidget::Show};
  Field<float> FilledClipsCount{this, "FilledClipsCount", 0, &PlayerInformerClipsWidget::Show};
  Field<Color> EmptyClipColor{this, "EmptyClipColor", Color::Black};
  Field<Handle<SpriteRenderer>> Fill{this, "Fill"};
  Field<float> ShakeDuration{this, "ShakeDuration", 0.3f};
  Field<float> ShakePeriod{this, "ShakePeriod", 0.1f};
  Field<float> ShakeAngle{this, "ShakeAngle", 15};
  Field<Vector2> ShakeOffset{this, "ShakeOffset", {0.5f, 0.5f}};

  void Shake() {
    if (_shakeLeft <= 0) _shakeLeft = ShakeDuration;
  }
  void StopShaking() { _shakeLeft = 0; }

 private:
  void OnWake() override { Show(); }
  void OnUpdate() override {
    if (FilledClipsCount > 1 || _shakeLeft <= 0) return;
    _shakeLeft -= std::min(Time().Delta, _shakeLeft);
    const float turns = std::fmod(_shakeLeft / ShakePeriod, 2.0f);
    const float t = turns > 1 ? 2 - turns : turns, part = t * t * (3 - 2 * t);
    Transform& place = Owner().Transform();
    place.LocalAngles = {0, 0, part * ShakeAngle - ShakeAngle / 2};
    const Vector2 offset = ShakeOffset * (part - 0.5f);
    place.LocalPosition = offset;
  }
  void Show() {
    ClipsCount.Store(std::clamp(ClipsCount(), 1, 64));
    FilledClipsCount.Store(std::clamp(FilledClipsCount(), 0.0f, 64.0f));
    Fill->Properties.ClipsCount = static_cast<float>(ClipsCount) * 4;
    Fill->Properties.FilledClipsCount = FilledClipsCount;
    Fill->Properties.EmptyClipColor = EmptyClipColor;
  }

  float _shakeLeft = 0;
};

// What floats above a player.
class PlayerInformerWidget final : public Component {
 public:
  Field<Handle<TextRenderer>> Name{this, "Name"};
  Field<Handle<TextRenderer>> Kelpos{this, "Kelpos"};
  Field<Handle<PlayerInformerHealthWidget>> Health{this, "Health"};
  Field<Handle<PlayerInformerClipsWidget>> Clips{this, "Clips"};

  Handle<Transform> Followed;

  void ShowKelpos(int count, int most) {
    Kelpos->Text = std::to_string(count) + "/" + std::to_string(most);
    Kelpos->Owner().SetActive(count > 0);
  }

 private:
  void OnLateUpdate() override {
    if (Followed) Owner().Transform().SetPosition(Followed->Position());
  }
};

}  // namespace kelpo
