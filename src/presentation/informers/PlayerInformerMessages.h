#pragma once

#include <vector>

#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/TextRenderer.h"
#include "foundation/Enumeration.h"
#include "foundation/Rnd.h"

namespace kelpo {

ENUMERATION(PlayerInformerMessageType, "KelpoView.GUI", None, KillAssist, AddedBattlePoints, NoBullets)

// A short text that rises over a player, turns a little, and fades.
class PlayerInformerMessagesView final : public Component {
 public:
  Field<PlayerInformerMessageType> Kind{this, "Kind"};
  Field<float> MaxVerticalOffset{this, "MaxVerticalOffset", 1};
  Field<float> MaxRandomAngleRange{this, "MaxRandomAngleRange", 90};
  Field<Handle<SpriteRenderer>> Icon{this, "Icon"};
  Field<Handle<TextRenderer>> Text{this, "Text"};
  Field<float> Alpha{this, "Alpha", 1, &PlayerInformerMessagesView::Show};

  void SetUp(const std::string& text, Rnd& rnd);

 private:
  void Show();

  float _beginAngle = 0;
  float _endAngle = 0;
};

// Shows messages. Its object has an inactive one of each type, which is cloned.
class PlayerInformerMessagesWidget final : public Component {
 public:
  Field<float> MessagesDuration{this, "MessagesDuration", 0.5f};
  Field<int> MessagesCount{this, "MessagesCount", 3};  // how many fade at the same time

  void ShowMessage(PlayerInformerMessageType type, const std::string& text, Rnd& rnd);
  void Clear();

 private:
  using View = Handle<PlayerInformerMessagesView>;

  void OnUpdate() override;
  PlayerInformerMessagesView* GetView(PlayerInformerMessageType type);

  std::vector<View> _shown;  // the oldest comes first
};

}  // namespace kelpo
