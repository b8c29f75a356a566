#pragma once

namespace kelpo {

// A session calls these interfaces of the entities in its match world. It skips destroyed entities.

// Called in every tick of the server.
class ISteppable {
 public:
  virtual ~ISteppable() = default;
  virtual void Step() = 0;
};

// For expensive work that isn't necessary in every tick. The server calls these entities in turn, as many per
// tick as it has time for.
class IScattered {
 public:
  virtual ~IScattered() = default;
  virtual void ScatteredUpdate() = 0;
};

// The side whose part of a shared update runs. Both: for the weapons of a bot in the server's process, as it
// has no client.
enum class UpdateSide { Client, Server, Both };
constexpr bool IncludesClient(UpdateSide side) { return side != UpdateSide::Server; }
constexpr bool IncludesServer(UpdateSide side) { return side != UpdateSide::Client; }

// For client-side prediction: both sides run the same update. The client updates what it controls at once,
// the server does so when it receives the client's input.
class IPredictionDependent {
 public:
  virtual ~IPredictionDependent() = default;
  virtual void SharedUpdate(UpdateSide side) = 0;
  // Returns the id of the participant who controls the entity: 0 if it is shared by all, negative if a bot or
  // nobody controls it.
  virtual int NetPlayerOwner() const = 0;
};

// Called on the client at the end of a tick, after its changes have been collected for sending.
class IClientPostUpdatable {
 public:
  virtual ~IClientPostUpdatable() = default;
  virtual void ClientPostUpdate() = 0;
};

}  // namespace kelpo
