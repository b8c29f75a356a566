#include "sessions/ServerGameSessionBase.h"

#include <fmt/format.h>

#include <algorithm>

#include "entities/Metatype.h"
#include "foundation/LogManager.h"
#include "match/StepInterfaces.h"
#include "match/players/Input.h"
#include "sessions/CollapseEvents.h"

namespace kelpo {
namespace {

constexpr double ScatteredFramePart = 0.3;  // of a tick, for the updates of IScattered
constexpr std::size_t ScatteredBatch = 20;  // updates between two checks of the time

// Returns true for the properties with which the developers' tools request debug information from the server.
bool IsForTools(const AnyNetEvent& event) {
  const auto* const change = std::get_if<FieldChangedNetEvent>(&event);
  if (change == nullptr || change->PropertyJoint->Metatype != &Metatype::Get<Input>()) return false;
  const std::string& name = change->PropertyJoint->Name;
  return name == "IsGdInfoEnabled" || name == "DebugDpsUpdateDelay";
}

}  // namespace

void ServerGameSessionBase::ProcessCoreLogic() {
  UpdateSteppable();
  UpdatePredictionDependent(0);
  UpdateScattered();
  Core.Dispatcher.Log.ClearOld();
  Core.Dispatcher.CleanSubscriptions();
}

int ServerGameSessionBase::ApplyEventsFromClient(const List<Bytes>& events, int clientNetId,
                                                 bool isModerator) {
  const int refused = ApplyEvents(events, [&](const AnyNetEvent& event) {
    if (IsForServer(event, {clientNetId}) && (isModerator || !IsForTools(event))) return true;
    Warn(LogOf<GameSessionBase>(),
         [&] { return fmt::format("Player {} may not send {}", clientNetId, ToString(event)); });
    return false;
  });
  UpdatePredictionDependent(clientNetId);
  return refused;
}

List<Bytes> ServerGameSessionBase::GetEventsForNetPlayer(NetPlayer& client) {
  std::vector<AnyNetEvent> events = Core.Dispatcher.Log.Since(client.LastSentEventIdx);
  CollapseEvents(events);
  if (events.empty()) return Empty;
  client.LastSentEventIdx = CommonOf(events.back()).Number;
  return SerializeEvents(events);
}

StateMsg ServerGameSessionBase::GetState(NetPlayer& client) {
  std::vector<Entity*> entities;
  StateMsg state;
  for (const Node* node : Core.Domain.Nodes()) {
    const Metatype& type = *node->Metatype;
    if (node->NetPlayer->Id.Id != 0 || type.Id == 0 || type.IsSubEntity()) continue;
    entities.push_back(node->Entity);
    state.EntityDescriptions.push_back({node->Id, node->NetPlayer->Id.Id});
  }
  // Singletons come first, so that links to them can be resolved.
  std::ranges::stable_partition(entities,
                                [](Entity* entity) { return entity->Node->Metatype->IsSingleton(); });
  state.Entities = NetPacketsSerializer.SerializeEntities(entities);
  client.LastSentEventIdx = Core.Dispatcher.Log.LastEventNumber;
  return state;
}

void ServerGameSessionBase::UpdateSteppable() {
  ForEach<ISteppable>([](ISteppable& steppable) { steppable.Step(); });
}

void ServerGameSessionBase::UpdatePredictionDependent(int playerId) {
  ForEach<IPredictionDependent>([&](IPredictionDependent& dependent) {
    if (dependent.NetPlayerOwner() == playerId) dependent.SharedUpdate(UpdateSide::Server);
  });
}

// Updates the entities in turn, as many as there is time for, and none twice in a tick.
void ServerGameSessionBase::UpdateScattered() {
  std::vector<std::pair<IScattered*, const Entity*>> scattered;
  Core.Domain.ForEach<IScattered>(
      [&](IScattered& each, const Entity& entity) { scattered.emplace_back(&each, &entity); });
  const DateTime end = _clock.Now() + std::chrono::duration_cast<TimeSpan>(Core.LoopProvider.FrameDuration *
                                                                           ScatteredFramePart);
  for (std::size_t i = 0; i < scattered.size(); ++i) {
    if (i % ScatteredBatch == 0 && i > 0 && _clock.Now() >= end) return;
    _scatteredIndex = (_scatteredIndex + 1) % scattered.size();
    const auto [each, entity] = scattered[_scatteredIndex];
    Attempt(*entity, [each] { each->ScatteredUpdate(); });
  }
}

}  // namespace kelpo
