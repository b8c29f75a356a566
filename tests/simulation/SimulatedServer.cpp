#include "simulation/SimulatedServer.h"

#include <limits>
#include <utility>

#include "machine/fixtures/FailingDisk.h"
#include "simulation/Between.h"

namespace kelpo {

SimulatedServer::SimulatedServer(MemoryNetwork& network, const IClock& clock, Rnd& chance)
    : _network(network), _clock(clock), _chance(chance) {
  _network.Background = [this](auto work, auto done) {
    const bool isSlow = _clock.Now() < _diskIsSlowUntil;
    const TimeSpan time = Between(_chance, {}, isSlow ? _diskDelay : TimeSpan(20ms));
    _work.Add(_clock.Now() + time / 2, std::move(work));
    _work.Add(_clock.Now() + time, std::move(done));
  };
  Start();
}

SimulatedServer::~SimulatedServer() = default;

void SimulatedServer::Start() {
  _disk = std::make_unique<FailingDisk>(_folder.Path(), DiskFailure::Full, std::numeric_limits<int>::max());
  const GameServer::Options options{.DataFolder = _folder.Path(), .Role = UserRoleCode::Admin, .Threads = 0};
  _server = std::make_unique<GameServer>(options, _network.MakeServer, _clock, _date);
  _pausedUntil = _diskIsFullUntil = _diskIsSlowUntil = {};
}

void SimulatedServer::Kill(bool isPowerCut) {
  _disk->Fail(isPowerCut ? DiskFailure::PowerCut : DiskFailure::Killed);
  Stop();
}

void SimulatedServer::Stop() {
  _work.Clear();
  _server.reset();
  _disk.reset();
  _network.IsServerPaused = false;
}

void SimulatedServer::Run() {
  if (_server == nullptr) return;
  _disk->IsFull = _clock.Now() < _diskIsFullUntil;
  _network.IsServerPaused = _clock.Now() < _pausedUntil;
  if (_network.IsServerPaused) return;
  _work.Run(_clock.Now());
  _server->Run({});
}

void SimulatedServer::SlowDisk(TimeSpan time, TimeSpan delay) {
  _diskIsSlowUntil = _clock.Now() + time;
  _diskDelay = delay;
}

UserProfileEntry SimulatedServer::Stored(std::int64_t player) const {
  UserProfileEntry stored;
  const auto background = std::exchange(_network.Background, nullptr);
  _server->Store.Update(player, [&](UserProfileEntry& profile) { stored = profile; });
  _network.Background = background;
  return stored;
}

}  // namespace kelpo
