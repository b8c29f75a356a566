#pragma once

#include <string>

#include "engine/stage/Component.h"

namespace kelpo {

// Publishes an event whose class the template names, so that a button has its sound wherever it stands:
//
//     {"Type": "GameEventOnButtonClick",
//      "GameEventType": "Game.Client.Plinth.GameViewEvents.GameViewEventBackButtonClick"}
class GameEventComponentBase : public Component {
 public:
  Field<std::string> GameEventType{this, "GameEventType"};
  Field<std::string> EventParameter{this, "EventParameter"};  // the postfix of an event that has one

  void FireEvent() const;
};

// On every click of the button on the same object.
class GameEventOnButtonClick final : public GameEventComponentBase {
  void OnEnable() override;
  void OnDisable() override;
};

// Each time that it is switched on, as with its screen.
class GameEventOnEnable final : public GameEventComponentBase {
  void OnEnable() override { FireEvent(); }
};

}  // namespace kelpo
