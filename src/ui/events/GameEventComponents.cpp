#include "ui/events/GameEventComponents.h"

#include <stdexcept>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/Button.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

void GameEventComponentBase::FireEvent() const {
  const TypeDescriptor& type = FindGameEventType(GameEventType());
  const std::shared_ptr<Object> made = type.Create();
  const auto event = std::dynamic_pointer_cast<IGameEvent>(made);
  if (!EventParameter->empty()) {
    auto* ending = dynamic_cast<IGameEventIdPostfix*>(event.get());
    if (ending == nullptr) throw std::runtime_error("Unable to fire event!");
    ending->Postfix = EventParameter;
  }
  Owner().Stage().The<GameEventBus>().Publish(type, event);
}

void GameEventOnButtonClick::OnEnable() {
  FindGameEventType(GameEventType());  // throws for a wrong name now, not at the first click
  if (auto* button = Owner().Get<Button>()) button->Clicked.Listen(this, [this] { FireEvent(); });
}

void GameEventOnButtonClick::OnDisable() {
  if (auto* button = Owner().Get<Button>()) button->Clicked.StopListening(this);
}

}  // namespace kelpo
