#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "server/PlayerSession.h"
#include "simulation/Evening.h"

// What goes wrong in an evening.
namespace kelpo {
namespace {

constexpr TimeSpan LongestTrouble = 40s;
constexpr TimeSpan Aftermath = 25s;  // how long the consequences may last
constexpr TimeSpan Night = 9h;

}  // namespace

struct Evening::Trouble {
  int Weight;  // how often it happens
  const char* Name;
  std::function<void(Evening& evening, PlayersDevice& device, TimeSpan time)> Happen;
  bool IsForAll = false;  // else only for the player of this device
};

const std::vector<Evening::Trouble> Evening::Troubles{
    {2, "messages arrive in bursts", [](auto&, auto& device, TimeSpan time) { device.SendInBursts(time); }},
    {3, "the network holds",
     [](auto&, auto& device, TimeSpan time) {
       device.HoldNetwork(std::min<TimeSpan>(time, ConnectionTimeout - 1s));
     }},
    {2, "the connection breaks", [](auto&, auto& device, TimeSpan) { device.BreakConnections(); }},
    {2, "the connection falls silent",
     [](auto&, auto& device, TimeSpan) { device.BreakConnections(ConnectionTimeout); }},
    {1, "the player is in another network", [](auto&, auto& device, TimeSpan) { device.ChangeNetwork(); }},
    {1, "the game runs at another speed", [](auto&, auto& device, TimeSpan) { device.ChangeSpeed(); }},
    {3, "the game hangs", [](auto&, auto& device, TimeSpan time) { device.Hang(time); }},
    {2, "the game is killed, and started later",
     [](Evening& evening, auto& device, TimeSpan time) {
       evening.Close(device);
       evening._agenda.Add(evening.Now() + time,
                           [&evening, &person = device.Game.Owner] { evening.Open(person); });
     }},
    {1, "the device loses its power, and is started at once",
     [](Evening& evening, auto& device, TimeSpan) {
       device.BreakConnections(ConnectionTimeout);
       evening.Close(device);
       evening.Open(device.Game.Owner);
     }},
    {2, "the player goes on at a second device, and closes the first one later",
     [](Evening& evening, auto& device, TimeSpan time) {
       evening.Open(device.Game.Owner);
       evening.Close(device, time);
     }},
    {1, "the player leaves the match",
     [](auto&, auto& device, TimeSpan) {
       if (device.Game.Match() != nullptr) device.Game.Client.Rooms.RoomJoin(RoomTypeCode::Meta);
     }},
    {1, "the device sleeps for a night",
     [](auto&, auto& device, TimeSpan time) {
       device.BreakConnections(ConnectionTimeout);
       device.Hang(time);
       device.SetClockForward(Night);
     }},

    {2, "the server pauses", [](Evening& evening, auto&, TimeSpan time) { evening._server.Pause(time); },
     true},
    {1, "the server is killed", [](Evening& evening, auto&, TimeSpan) { evening.KillServer(); }, true},
    {1, "the server is restarted", [](Evening& evening, auto&, TimeSpan) { evening.RestartServer(); }, true},
    {1, "the disk is slow",
     [](Evening& evening, auto&, TimeSpan time) {
       evening._server.SlowDisk(time, evening.Between(10ms, 8s));
     },
     true},
    {1, "the disk is full", [](Evening& evening, auto&, TimeSpan time) { evening._server.FillDisk(time); },
     true},
    {1, "the server's date is set",
     [](Evening& evening, auto&, TimeSpan) { evening._server.SetDate(evening.Between(-Night, 2 * Night)); },
     true},
    {1, "everything sleeps for a night",
     [](Evening& evening, auto&, TimeSpan) {
       evening._clock.Pass(Night);
       for (auto& [person, last] : evening._lastResults) last.second = evening.Now();
     },
     true},
};

void Evening::CauseTrouble() {
  if (_devices.empty() || !_server.IsRunning()) return;
  std::vector<int> weights;
  for (const Trouble& it : Troubles) weights.push_back(it.Weight);
  const Trouble& trouble = Troubles[std::size_t(_chance.GetWeighted(weights))];
  const TimeSpan time = Between(50ms, _chance.NextBelow(4) == 0 ? LongestTrouble : TimeSpan(5s));
  // Often the latest device, so that several things happen to the same player.
  PlayersDevice& device = *(_chance.NextBelow(3) == 0 ? _devices.back() : _chance.GetAny(_devices));
  ++_troubleCount;
  Note(fmt::format("{}: {} ({} ms)", device.Game.ToString(), trouble.Name, time / 1ms));
  const DateTime end = Now() + time + Aftermath;
  _calmFrom = std::max(_calmFrom, end);
  for (const auto& each : _devices) {
    if (trouble.IsForAll || each.get() == &device) each->DisturbedUntil = std::max(each->DisturbedUntil, end);
  }
  trouble.Happen(*this, device, time);
}

// Nothing may be lost that the server has told its players, except what waits in memory for a full disk.
void Evening::KillServer() {
  std::map<std::int64_t, UserProfileEntry> known;
  for (const auto& [player, experience] : _experience) {
    const PlayerSession* const session = _server.Get().Find(player);
    if (session != nullptr && session->Profile() != nullptr && !_server.WasDiskFull())
      known[player] = *session->Profile();
  }
  _matches.clear();
  const bool isPowerCut = _chance.NextBelow(2) == 0;
  _server.Kill(isPowerCut);
  StartServerLater([this, known] {
    for (const auto& [player, profile] : known) {
      if (ExperienceOf(_server.Stored(player)) < ExperienceOf(profile))
        Complain("the server has forgotten what it told a player", profile.Name);
    }
    for (auto& [player, experience] : _experience) experience = ExperienceOf(_server.Stored(player));
  });
}

void Evening::RestartServer() {
  _server.Get().Close();
  while (!_server.Get().HasClosed()) Pass(5ms);
  _matches.clear();
  const bool mayLoseRewards = _server.IsDiskFull();
  _server.Stop();
  StartServerLater([this, mayLoseRewards] {
    if (!mayLoseRewards) return CheckPayments();
    for (auto& [player, experience] : _experience) experience = ExperienceOf(_server.Stored(player));
  });
}

void Evening::StartServerLater(std::function<void()> check) {
  _agenda.Add(Now() + Between({}, 10s), [this, check = std::move(check)] {
    Note("the server starts");
    _server.Start();
    check();
  });
}

}  // namespace kelpo
