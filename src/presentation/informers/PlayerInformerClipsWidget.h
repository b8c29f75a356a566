#pragma once

#include "engine/picture/SpriteRenderer.h"

namespace kelpo {

// The clips of a standard weapon, or the ammunition that is left in an ultimate one. It shakes when the
// player tries to shoot without ammunition.
class PlayerInformerClipsWidget final : public Component {
 public:
  Field<int> ClipsCount{this, "ClipsCount", 1, &PlayerInformerClipsWidget::Show};
  Field<float> FilledClipsCount{this, "FilledClipsCount", 0, &PlayerInformerClipsWidget::Show};
  Field<bool> IsStandardWeapon{this, "IsStandardWeapon", true, &PlayerInformerClipsWidget::Show};
  Field<Color> EmptyClipColor{this, "EmptyClipColor", Color::Black};
  Field<Color> BackgroundNormalColor{this, "BackgroundNormalColor", Color::Black};
  Field<Color> BackgroundEmptyColor{this, "BackgroundEmptyColor", Color::Red};
  Field<Handle<SpriteRenderer>> StandardFill{this, "StandardFill"};
  Field<Handle<SpriteRenderer>> UltimateFill{this, "UltimateFill"};
  Field<Handle<SpriteRenderer>> Background{this, "Background"};
  Field<float> ShakeDuration{this, "ShakeDuration", 0.3f};
  Field<float> ShakePeriod{this, "ShakePeriod", 0.1f};
  Field<float> ShakeAngle{this, "ShakeAngle", 15};
  Field<Vector2> ShakeOffset{this, "ShakeOffset", {0.5f, 0.5f}};

  void Shake();
  void StopShaking() { _shakeLeft = 0; }

 private:
  void OnWake() override { Show(); }
  void OnUpdate() override;
  void Show();
  void Place(float angle, Vector2 offset);

  float _shakeLeft = 0;
};

}  // namespace kelpo
