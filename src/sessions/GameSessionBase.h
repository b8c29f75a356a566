#pragma once

#include <functional>

#include "match/AntiCore.h"
#include "protocol/Nullable.h"
#include "sessions/NetPacketsSerializer.h"

namespace kelpo {

// Drives one match world and keeps it equal to the one on the other side: what happened there comes in as
// bytes, what happened here goes out. Whatever can't be read, applied or written costs only itself.
class GameSessionBase {
 public:
  virtual ~GameSessionBase() { StopProcessing(); }
  GameSessionBase(const GameSessionBase&) = delete;
  GameSessionBase& operator=(const GameSessionBase&) = delete;

  // For good: the match is over.
  void StopProcessing();
  bool IsStopped() const { return _update == nullptr; }

 protected:
  enum class Side { Server, Client };

  // The session works in every frame of the world, from the next one on. The world outlives it.
  GameSessionBase(AntiCore& core, Side side);

  virtual void OnUpdate() = 0;

  // Repeats here what happened on the other side, as far as it is accepted. Returns how much of it was not.
  using Acceptance = std::function<bool(const AnyNetEvent&)>;
  int ApplyEvents(const List<Bytes>& events, const Acceptance& accepts);
  List<Bytes> SerializeEvents(const std::vector<AnyNetEvent>& events);

  // Calls all who are a T now. Who dies meanwhile is left out, and who fails keeps nobody else from his turn.
  template <typename T, typename TAction>
  void ForEach(TAction action) {
    Core.Domain.ForEach<T>([&](T& each, const Entity& entity) { Attempt(entity, [&] { action(each); }); });
  }
  static void Attempt(const Entity& entity, const std::function<void()>& action);

  // The two ends in the life of an entity that belongs to the other side.
  void Start(Entity& entity);
  void Finish(Entity& entity);

  static bool IsControlledBy(const Entity* entity, NetId player);
  // A client tells of what it steers, and only of values and signals: that is all the server takes from it.
  static bool IsForServer(const AnyNetEvent& event, NetId client);
  static bool IsForServer(const PropertyJoint& joint);

  AntiCore& Core;
  class NetPacketsSerializer NetPacketsSerializer;

 private:
  void Apply(const AnyNetEvent& event);
  void Apply(const ContainerNetEvent& event);

  const Side _side;
  LoopProvider::Handle _update;
};

}  // namespace kelpo
