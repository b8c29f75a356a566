#pragma once

#include <string>

#include "engine/stage/Component.h"

namespace kelpo {

// Publishes an event whose class is named in the template, such as the one for the sound of a button:
//
//     {"Type": "GameEventOnButtonClick",
//      "GameEventType": "Game.Client.Plinth.GameViewEvents.GameViewEventBackButtonClick"}
class GameEventComponentBase : public Component {
 public:
  Field<std::string> GameEventType{this, "GameEventType"};
  Field<std::string> EventParameter{this, "EventParameter"};  // the postfix of an event that has one

  void FireEvent() const;
};

// Publishes the event on every click of the button on the same object.
class GameEventOnButtonClick final : public GameEventComponentBase {
  void OnEnable() override;
  void OnDisable() override;
};

// Publishes the event each time that its object is activated, for example with its screen.
class GameEventOnEnable final : public GameEventComponentBase {
  void OnEnable() override { FireEvent(); }
};

}  // namespace kelpo
