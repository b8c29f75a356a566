#include "sessions/CollapseEvents.h"

#include <map>

#include "entities/Metatype.h"
#include "entities/Node.h"
#include "foundation/Vector2.h"
#include "replication/WireForms.h"

namespace kelpo {
namespace {

bool IsSent(const FieldChangedNetEvent& event) { return WireForms::IsSentInChanges(*event.PropertyJoint); }
bool IsSent(const ContainerNetEvent& event) { return event.Type->Id != 0 && !event.Type->IsSubEntity(); }
bool IsSent(const NetEvent&) { return true; }

bool IsKnownToOtherSide(const Entity* sender) { return sender == nullptr || sender->Node->Metatype->Id != 0; }

// Changes are never merged across an event of another kind, which might rely on them.
void MergeVectors(std::vector<AnyNetEvent>& events) {
  std::map<std::pair<const Entity*, const PropertyJoint*>, FieldChangedNetEvent*> newest;
  for (auto event = events.rbegin(); event != events.rend(); ++event) {
    auto* const change = std::get_if<FieldChangedNetEvent>(&*event);
    if (change == nullptr) {
      newest.clear();
    } else if (change->PropertyJoint->Type->Class == &TypeOf<Vector2>()) {
      const auto [later, isNewest] = newest.try_emplace({change->Sender, change->PropertyJoint}, change);
      if (!isNewest && later->second->TryCollapse(*change)) change->Number = 0;
    }
  }
  std::erase_if(events, [](const AnyNetEvent& event) { return CommonOf(event).Number == 0; });
}

}  // namespace

void CollapseEvents(std::vector<AnyNetEvent>& events) {
  std::erase_if(events, [](const AnyNetEvent& event) {
    return !IsKnownToOtherSide(CommonOf(event).Sender) ||
           !std::visit([](const auto& any) { return IsSent(any); }, event);
  });
  MergeVectors(events);
}

}  // namespace kelpo
