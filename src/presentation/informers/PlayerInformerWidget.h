#pragma once

#include <string>

#include "engine/stage/Transform.h"
#include "presentation/informers/PlayerInformerClipsWidget.h"
#include "presentation/informers/PlayerInformerMessages.h"
#include "presentation/informers/PlayerInformerPerkArcWidget.h"

namespace kelpo {

// A health bar, in another colour when it is nearly empty.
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
  void Show();
};

// The name, health and kelpos above a player. Only the local player also has the clips and the arc of a perk.
// Its template may leave out any of these.
class PlayerInformerWidget final : public Component {
 public:
  Field<Handle<TextRenderer>> OwnName{this, "OwnName"};
  Field<Handle<TextRenderer>> OthersName{this, "OthersName"};
  Field<Handle<TextRenderer>> Kelpos{this, "Kelpos"};
  Field<Handle<PlayerInformerHealthWidget>> Health{this, "Health"};
  Field<Handle<PlayerInformerClipsWidget>> Clips{this, "Clips"};
  Field<Handle<SpriteRenderer>> PerkIcon{this, "PerkIcon"};
  Field<Handle<PlayerInformerPerkArcWidget>> PerkArc{this, "PerkArc"};
  Field<Handle<PlayerInformerMessagesWidget>> Messages{this, "Messages"};

  Field<bool> IsCurrentPlayer{this, "IsCurrentPlayer", false, &PlayerInformerWidget::Show};
  Field<std::string> Name{this, "Name", "", &PlayerInformerWidget::Show};
  Field<int> CurrentKelposCount{this, "CurrentKelposCount", 0, &PlayerInformerWidget::Show};
  Field<int> MaxKelposCount{this, "MaxKelposCount", 0, &PlayerInformerWidget::Show};
  Field<Color> KelposColor{this, "KelposColor", Color::White};
  Field<Color> FullBagColor{this, "FullBagColor", Color::White};  // for a player who can't carry more

  void AttachToPlayerTransform(Transform& player) { _player = &player; }

  bool IsPerkVisible() const { return _isPerkVisible; }
  void ShowPerk(std::shared_ptr<const Sprite> icon, float distance, float radius, const Color& color);
  void HidePerk();

 private:
  void OnWake() override;
  void OnDisable() override { HidePerk(); }
  void OnLateUpdate() override;
  void Show();

  Handle<Transform> _player;
  bool _isPerkVisible = false;
};

}  // namespace kelpo
