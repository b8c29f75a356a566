#include "sessions/GameSessionBase.h"

#include <fmt/format.h>

#include "entities/ApplyChange.h"
#include "foundation/LogManager.h"

namespace kelpo {
namespace {

ILogger& Log() { return LogOf<GameSessionBase>(); }

}  // namespace

GameSessionBase::GameSessionBase(AntiCore& core, Side side)
    : Core(core),
      NetPacketsSerializer(core),
      _side(side),
      _update(core.LoopProvider.OnUpdate([this] { OnUpdate(); })) {}

void GameSessionBase::StopProcessing() {
  _update = nullptr;
  Core.Dispatcher.Log.ClearAll();
}

int GameSessionBase::ApplyEvents(const List<Bytes>& events, const Acceptance& accepts) {
  int refused = 0;
  for (const Bytes& bytes : events) {
    try {
      const AnyNetEvent event = NetPacketsSerializer.DeserializeEvent(bytes);
      accepts(event) ? Apply(event) : void(++refused);
    } catch (const std::exception& error) {
      ++refused;
      Error(Log(), fmt::format("Error while applying event: \n{}", error.what()));
    }
  }
  return refused;
}

List<Bytes> GameSessionBase::SerializeEvents(const std::vector<AnyNetEvent>& events) {
  List<Bytes> serialized = Empty;
  for (const AnyNetEvent& event : events) {
    try {
      serialized.push_back(NetPacketsSerializer.SerializeEvent(event));
    } catch (const std::exception& error) {
      Error(Log(), "Can't send " + ToString(event), error);
    }
  }
  return serialized;
}

void GameSessionBase::Try(const Entity& entity, const std::function<void()>& action) {
  try {
    action();
  } catch (const std::exception& error) {
    Error(Log(), "Error in " + entity.ToString(), error);
  }
}

void GameSessionBase::Start(Entity& entity) {
  Core.Dispatcher.Dispatch(LifetimeEvent(entity, LifetimeEventType::Created));
  auto* const managed = dynamic_cast<IClientManagedLifetime*>(&entity);
  if (managed != nullptr && _side == Side::Client) managed->OnStartClient();
}

void GameSessionBase::Finish(Entity& entity) {
  auto* const managed = dynamic_cast<IClientManagedLifetime*>(&entity);
  if (managed != nullptr && _side == Side::Client) Attempt(entity, [&] { managed->OnFinishClient(); });
  Core.Container.Destroy(&entity);
}

bool GameSessionBase::IsControlledBy(const Entity* entity, NetId player) {
  if (entity == nullptr) return false;
  const INetController* controller = entity->Node->Metatype->AsNetController(*entity->Node->Entity);
  return controller != nullptr && controller->ControllerId() == player;
}

bool GameSessionBase::IsForServer(const AnyNetEvent& event, NetId client) {
  const auto* const change = std::get_if<FieldChangedNetEvent>(&event);
  const bool isAllowedKind =
      change == nullptr ? std::holds_alternative<SignalNetEvent>(event) : IsForServer(*change->PropertyJoint);
  return isAllowedKind && IsControlledBy(CommonOf(event).Sender, client);
}

// A client must not change who controls an entity.
bool GameSessionBase::IsForServer(const PropertyJoint& joint) {
  return Has(joint.Flags, Replicated) && joint.Type->Class != &TypeOf<NetId>();
}

void GameSessionBase::Apply(const AnyNetEvent& event) {
  const auto apply = [this](const auto& change) {
    if constexpr (requires { ApplyChange(change); }) {
      ApplyChange(change);
    } else {
      Apply(change);  // an entity is created or destroyed
    }
  };
  std::visit(apply, event);
}

void GameSessionBase::Apply(const ContainerNetEvent& event) {
  // Sub-entities are created and destroyed with their holders.
  if (event.Type->IsSubEntity())
    throw BadPacket("A sub-entity can't be created by an event: " + event.Type->ReadableName);
  NetPlayer& netPlayer = Core.Domain.GetOrCreateNetPlayer(event.NetPlayer);
  Entity* const entity = Core.Domain.TryGetById(event.Id, netPlayer);
  if (event.EventType == ContainerEventType::Activate) {
    if (entity == nullptr) {
      Core.Container.Create(*event.Type, nullptr, &netPlayer, event.Id);
    } else if (!event.Type->IsLazySingleton()) {  // created at first use on both sides
      Warn(Log(), "Item trying add again. WTF...");
    }
    return;
  }
  if (entity == nullptr || entity->Node->Metatype != event.Type)
    throw std::out_of_range(fmt::format("Entity {} not found in domain", event.Id));
  switch (event.EventType) {
    case ContainerEventType::Create:
      return Start(*entity);
    case ContainerEventType::Destroy:
      return Finish(*entity);
    default:
      throw std::out_of_range("EventType");
  }
}

}  // namespace kelpo
