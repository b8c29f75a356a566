#pragma once

#include <memory>

#include "machine/fixtures/MemoryNetwork.h"
#include "simulation/Between.h"
#include "simulation/ShiftedClock.h"
#include "simulation/SimulatedPlayer.h"

namespace kelpo {

// A phone or computer on which the game runs: its network, its speed and its clock.
class PlayersDevice {
 public:
  PlayersDevice(Person& person, MemoryNetwork& network, const IClock& clock, Rnd& chance);
  ~PlayersDevice();

  void ChangeNetwork();  // to one of another quality
  void ChangeSpeed();    // to another number of frames a second
  void SetClockForward(TimeSpan time) { _clock.Offset += time; }
  void BreakConnections(TimeSpan noticedAfter = {}) { _network.Break(*_line, noticedAfter); }
  // Nothing gets through for this time, and then everything arrives at once.
  void HoldNetwork(TimeSpan time) { _heldUntil = Now() + time; }
  // For this time, messages arrive in bursts.
  void SendInBursts(TimeSpan time) { _burstsUntil = Now() + time; }
  void Hang(TimeSpan time) { _nextFrame = Now() + time; }

  void RunFrame();  // if it is due

 private:
  DateTime Now() const { return _realClock.Now(); }
  TimeSpan DelayOfNextMessage();

  Rnd& _chance;
  MemoryNetwork& _network;
  const IClock& _realClock;
  ShiftedClock _clock{_realClock};
  TimeSpan _delay{}, _jitter{}, _frame{};
  DateTime _heldUntil{}, _burstsUntil{}, _lastFrame = Now(), _nextFrame = Now();
  const std::shared_ptr<MemoryNetwork::Line> _line = std::make_shared<MemoryNetwork::Line>();

 public:
  DateTime DisturbedUntil{};  // the end of the last trouble and its consequences
  SimulatedPlayer Game;
  CompositeDisposable Notes;  // subscriptions of those who watch the game
};

}  // namespace kelpo
