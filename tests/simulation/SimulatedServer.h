#pragma once

#include <cstdint>
#include <memory>

#include "foundation/Rnd.h"
#include "machine/fixtures/MemoryNetwork.h"
#include "machine/fixtures/TempFolder.h"
#include "protocol/UserProfileEntry.h"
#include "server/GameServer.h"
#include "simulation/Agenda.h"
#include "simulation/ShiftedClock.h"

namespace kelpo {

class FailingDisk;

// The game server, with a disk that can be slow or full. It can be killed, and started again with what is on
// the disk then.
class SimulatedServer {
 public:
  SimulatedServer(MemoryNetwork& network, const IClock& clock, Rnd& chance);
  ~SimulatedServer();

  void Start();
  void Kill(bool isPowerCut);  // after a power cut, the disk lacks what wasn't synced
  void Stop();                 // in good order; call it when the server has closed
  void Run();                  // does nothing while the server is stopped or paused
  void Pause(TimeSpan time) { _pausedUntil = _clock.Now() + time; }
  bool IsRunning() const { return _server != nullptr; }
  GameServer& Get() const { return *_server; }

  // For this time, the disk is full, or each change takes up to `delay`.
  void FillDisk(TimeSpan time) { _diskIsFullUntil = _clock.Now() + time; }
  bool IsDiskFull() const { return _clock.Now() < _diskIsFullUntil; }
  bool WasDiskFull() const { return _diskIsFullUntil != DateTime(); }  // since the server's start
  void SlowDisk(TimeSpan time, TimeSpan delay);

  void SetDate(TimeSpan forward) { _date.Offset += forward; }

  UserProfileEntry Stored(std::int64_t player) const;  // as it is on the disk

 private:
  MemoryNetwork& _network;
  const IClock& _clock;
  ShiftedClock _date{_clock};
  Rnd& _chance;
  const TempFolder _folder;
  Agenda _work;  // of the thread that uses the disk
  TimeSpan _diskDelay{};
  DateTime _pausedUntil{}, _diskIsFullUntil{}, _diskIsSlowUntil{};
  std::unique_ptr<FailingDisk> _disk;
  std::unique_ptr<GameServer> _server;
};

}  // namespace kelpo
