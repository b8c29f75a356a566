#include "sessions/ClientGameSessionBase.h"

#include <set>

#include "foundation/LogManager.h"
#include "match/StepInterfaces.h"
#include "physics/QuibWorld.h"
#include "sessions/CollapseEvents.h"

namespace kelpo {

namespace {

// A change in a sub-entity counts as a change of the holder's property.
bool IsPredicted(const AnyNetEvent& event) {
  const auto* const change = std::get_if<FieldChangedNetEvent>(&event);
  if (change == nullptr) return false;
  const Node* node = change->Sender->Node;
  std::string_view property = change->PropertyJoint->Name;
  if (node->Metatype->IsSubEntity()) {
    property = node->Name != nullptr ? node->Name : "";  // a state can contain one without its holder
    node = node->Owner;
  }
  const IPredicted* const predicted = node == nullptr ? nullptr : node->Metatype->AsPredicted(*node->Entity);
  return predicted != nullptr && predicted->IsPredictedHere(property);
}

}  // namespace

void ClientGameSessionBase::ApplyEventsFromServer(const List<Bytes>& events) {
  const NetId player = Core.Domain.CurrentNetPlayer->Id;
  ApplyEvents(events, [&](const AnyNetEvent& event) {
    return !IsControlledBy(CommonOf(event).Sender, player) && !IsPredicted(event);
  });
}

void ClientGameSessionBase::ReadState(const StateMsg& message, const NetPlayer& netPlayer) {
  RemoveMissing(message.EntityDescriptions, netPlayer);
  try {
    ReadEntities(message.Entities);
  } catch (const std::exception& error) {
    // After lost or damaged events, other entities may have the ids that the state uses.
    Warn(LogOf<GameSessionBase>(), "The server's state doesn't fit this world; reading it into an empty one",
         error);
    RemoveMissing({}, netPlayer);
    ReadEntities(message.Entities);
  }
}

void ClientGameSessionBase::ReadEntities(const Bytes& entities) {
  try {
    NetPacketsSerializer.DeserializeEntities(entities);
  } catch (...) {
    for (Entity* entity : NetPacketsSerializer.Created()) Core.Container.Destroy(entity);
    throw;
  }
  const std::span created = NetPacketsSerializer.Created();
  for (Entity* entity : std::vector(created.begin(), created.end())) {
    Attempt(*entity, [&] { Start(*entity); });
  }
}

void ClientGameSessionBase::RemoveMissing(const List<EntityDescription>& present,
                                          const NetPlayer& netPlayer) {
  std::set<std::pair<int, int>> numbers;
  for (const EntityDescription& description : present)
    numbers.emplace(description.NodeId, description.NetPlayerId);
  for (Node* node : std::vector(Core.Domain.Nodes())) {
    const Metatype& type = *node->Metatype;
    if (node->NetPlayer != &netPlayer || type.IsSubEntity() || type.IsClientServerIsolated()) continue;
    if (!numbers.contains({node->Id, node->NetPlayer->Id.Id})) Finish(*node->Entity);
  }
}

List<Bytes> ClientGameSessionBase::ProcessClientLogic() {
  UpdatePredictionDependent();
  List<Bytes> events = GetEventsSinceLastUpdate();
  Core.Dispatcher.Log.ClearOld();
  Core.Dispatcher.CleanSubscriptions();
  ClientPostUpdate();
  return events;
}

void ClientGameSessionBase::UpdatePredictionDependent() {
  const int player = Core.Domain.CurrentNetPlayer->Id.Id;
  ForEach<IPredictionDependent>([&](IPredictionDependent& dependent) {
    const int owner = dependent.NetPlayerOwner();
    if (owner == player || owner == 0) dependent.SharedUpdate(UpdateSide::Client);
  });
  Core.Physics().Update();
}

List<Bytes> ClientGameSessionBase::GetEventsSinceLastUpdate() {
  std::vector<AnyNetEvent> events = Core.Dispatcher.Log.Since(_lastSentEventIdx);
  const NetId player = Core.Domain.CurrentNetPlayer->Id;
  std::erase_if(events, [&](const AnyNetEvent& event) { return !IsForServer(event, player); });
  CollapseEvents(events);
  if (events.empty()) return Empty;
  _lastSentEventIdx = CommonOf(events.back()).Number;
  return SerializeEvents(events);
}

void ClientGameSessionBase::ClientPostUpdate() {
  ForEach<IClientPostUpdatable>([](IClientPostUpdatable& updatable) { updatable.ClientPostUpdate(); });
}

}  // namespace kelpo
