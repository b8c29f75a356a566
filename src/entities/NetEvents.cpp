#include "entities/NetEvents.h"

#include <fmt/format.h>

#include "entities/Metatype.h"
#include "entities/ValueText.h"

namespace kelpo {
namespace {

std::string Head(std::string_view name, const NetEvent& event) {
  return fmt::format("{}[{}]", name, event.Sender == nullptr ? "" : event.Sender->ToString());
}

std::string Text(const FieldChangedNetEvent& event) {
  return fmt::format("{}: [{}] {}->{}", Head("FieldChangedNetEvent", event), event.PropertyJoint->ToString(),
                     TextOf(event.OldValue), TextOf(event.NewValue));
}

std::string Text(const CollectionItemNetEvent& event) {
  return fmt::format("{}: [{}] {}[{}] {{{}:{}}}", Head("CollectionItemNetEvent", event),
                     event.EventType == ItemEventType::Added ? "Added" : "Removed", event.JointId,
                     event.Index, TextOf(event.Key), TextOf(event.Item));
}

std::string Text(const CollectionSimpleNetEvent& event) {
  return fmt::format("{}: [Cleared]", Head("CollectionSimpleNetEvent", event));
}

std::string Text(const ContainerNetEvent& event) {
  constexpr const char* Names[] = {"Activate", "Create", "Destroy"};
  return fmt::format("{}: [{}] {}[{} // NP: [{}] ", Head("ContainerNetEvent", event),
                     Names[int(event.EventType)], event.Type->ReadableName, event.Id,
                     event.NetPlayer.ToString());
}

std::string Text(const SignalNetEvent& event) {
  return fmt::format("{}: {} => {}", Head("SignalNetEvent", event), event.JointInfo->ToString(),
                     TextOf(event.Arguments));
}

}  // namespace

bool FieldChangedNetEvent::TryCollapse(const FieldChangedNetEvent& earlier) {
  if (earlier.PropertyJoint != PropertyJoint || earlier.Sender != Sender) return false;
  OldValue = earlier.OldValue;
  return true;
}

std::string ToString(const AnyNetEvent& event) {
  return std::visit([](const auto& any) { return Text(any); }, event);
}

}  // namespace kelpo
