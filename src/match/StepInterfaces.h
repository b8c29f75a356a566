#pragma once

namespace kelpo {

// How a session drives the entities of its match world. Who implements one of these is called; who is gone
// by then isn't.

// Once in every tick of the server.
class ISteppable {
 public:
  virtual ~ISteppable() = default;
  virtual void Step() = 0;
};

// For heavier work that needn't be done in every tick: the server takes as many as it has time for, in turn.
class IScattered {
 public:
  virtual ~IScattered() = default;
  virtual void ScatteredUpdate() = 0;
};

// Runs on both sides: the client moves ahead with what it controls, the server does the same when it hears of
// it.
class IPredictionDependent {
 public:
  virtual ~IPredictionDependent() = default;
  virtual void SharedUpdate(bool isClient) = 0;
  // The participant who controls it; 0 for what is shared, -1 for nobody.
  virtual int NetPlayerOwner() const = 0;
};

// On the client at the very end of a tick, when its changes are sent.
class IClientPostUpdatable {
 public:
  virtual ~IClientPostUpdatable() = default;
  virtual void ClientPostUpdate() = 0;
};

}  // namespace kelpo
