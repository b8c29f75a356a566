#pragma once

#include <functional>

#include "match/AntiCore.h"
#include "protocol/Nullable.h"
#include "sessions/NetPacketsSerializer.h"

namespace kelpo {

// Updates a match world and keeps it equal to the one on the other side. The two sides exchange their changes
// as bytes. A change that can't be read, applied or written is logged and skipped.
class GameSessionBase {
 public:
  virtual ~GameSessionBase() { StopProcessing(); }
  GameSessionBase(const GameSessionBase&) = delete;
  GameSessionBase& operator=(const GameSessionBase&) = delete;

  // Stops the session for good, at the end of the match.
  void StopProcessing();
  bool IsStopped() const { return _update == nullptr; }

 protected:
  enum class Side { Server, Client };

  // OnUpdate will be called in every frame of the world, which must outlive the session.
  GameSessionBase(AntiCore& core, Side side);

  virtual void OnUpdate() = 0;

  // Applies the other side's events that `accepts` allows. Returns the number of refused and invalid ones.
  using Acceptance = std::function<bool(const AnyNetEvent&)>;
  int ApplyEvents(const List<Bytes>& events, const Acceptance& accepts);
  List<Bytes> SerializeEvents(const std::vector<AnyNetEvent>& events);

  // Calls `action` for all current entities of type T. Skips those that are destroyed meanwhile. Logs
  // exceptions and goes on.
  template <typename T, typename TAction>
  void ForEach(TAction action) {
    Core.Domain.ForEach<T>([&](T& each, const Entity& entity) { Try(entity, [&] { action(each); }); });
  }
  static void Attempt(const Entity& entity, const std::function<void()>& action) {
    if (!entity.IsDestroyed()) Try(entity, action);
  }

  // Called when the other side has created an entity, or destroys it.
  void Start(Entity& entity);
  void Finish(Entity& entity);

  static bool IsControlledBy(const Entity* entity, NetId player);
  // Returns true for the events that a client may send to the server: changed values and signals of entities
  // that the client controls.
  static bool IsForServer(const AnyNetEvent& event, NetId client);
  static bool IsForServer(const PropertyJoint& joint);

  AntiCore& Core;
  class NetPacketsSerializer NetPacketsSerializer;

 private:
  static void Try(const Entity& entity, const std::function<void()>& action);  // logs exceptions
  void Apply(const AnyNetEvent& event);
  void Apply(const ContainerNetEvent& event);

  const Side _side;
  LoopProvider::Handle _update;
};

}  // namespace kelpo
