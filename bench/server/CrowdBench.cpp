#include <benchmark/benchmark.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "foundation/PreciseDateTime.h"
#include "machine/TcpClient.h"
#include "machine/fixtures/TempFolder.h"
#include "protocol/ClientProtoFormatter.h"
#include "reactive/fixtures/PrepareBench.h"
#include "server/BotMaker.h"
#include "server/GameServer.h"
#include "server/fixtures/Prepare.h"

namespace kelpo {
namespace {

using Clock = std::chrono::steady_clock;

std::atomic<int> syncMs = 0;  // how much longer each sync of the disk takes

// The delay of each message from a match, in milliseconds, for all clients. Written by the network thread.
struct Delays {
  std::atomic<bool> AreRecorded = false;
  std::vector<double> All{};
};

// Connects like the game, joins each match that it is called to, and only watches there.
class Spectator final : private ITcpListener {
 public:
  Spectator(int port, int number, bool joinsQueue, Delays& delays)
      : _number(std::to_string(number)),
        _joinsQueue(joinsQueue),
        _delays(delays),
        _client("127.0.0.1", port, *this) {
    _client.Connect();
  }

  double SecondsToMenu() const { return _secondsToMenu; }  // 0: not there yet
  void Play() {
    if (_isPlaying) Send(ReadyMsg());
  }

 private:
  void Join(RoomTypeCode room) {
    JoinRoomRequest request;
    request.RequestedRoomType = room;
    Send(std::move(request));
    Send(EnterRoomRequest());
  }
  void Send(PlayerMessage&& message) {
    const auto frame = ClientProtoFormatter().Format(message);
    const auto bytes = std::as_bytes(std::span(frame));
    _client.Send({bytes.begin(), bytes.end()});
  }

  void OnConnected() override {
    AuthRequest login;
    login.AuthType = AuthType::Device;
    login.Token = _number;
    Send(ProtoIdentityDtoC2F());
    Send(std::move(login));
    Send(DefsRequest());
  }
  void OnDisconnected() override { throw std::runtime_error("A client was disconnected."); }
  void OnSocketError(const std::string& name) override { throw std::runtime_error(name); }
  void OnReceived(std::span<const std::byte> bytes) override {
    const std::span chunk(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    for (const ReceivedMessage& message : _formatter.ReadPlayerMessages(chunk)) Handle(*message.message);
  }
  void Handle(const PlayerMessage& message) {
    const PlayerMessage::Type type = message.ClassType();
    if (type == DefsResponse::TypeId || type == CreateProfileResponse::TypeId) {
      Join(RoomTypeCode::Null);
    } else if (type == JoinRoomResponse::TypeId) {
      OnRoomJoined(static_cast<const JoinRoomResponse&>(message).Descriptor->RoomCode);
    } else if (type == StartMatchResponse::TypeId) {
      Join(RoomTypeCode::PVP);
    } else if (type == MatchResultsResponse::TypeId) {
      _isPlaying = false;
    } else if (type == StateMsg::TypeId) {
      _due = Clock::time_point::max() - 1s;  // the first tick sets it
    } else if (type == EventsMsg::TypeId) {
      RecordDelay();
    }
  }
  void OnRoomJoined(RoomTypeCode room) {
    if (room == RoomTypeCode::Registration) {
      CreateProfileRequest profile;
      profile.UserName = "Number " + _number;
      Send(std::move(profile));
    } else if (room == RoomTypeCode::Tutorial) {
      Join(RoomTypeCode::Meta);
    } else if (room == RoomTypeCode::Meta) {
      _secondsToMenu = (Clock::now() - _came) / std::chrono::duration<double>(1);
      if (_joinsQueue) Join(RoomTypeCode::MatchMaking);
    } else if (room == RoomTypeCode::PVP) {
      _isPlaying = true;
    }
  }
  void RecordDelay() {
    const auto now = Clock::now();
    _due = std::min(_due + 100ms, now);  // relative to the most punctual tick
    if (_delays.AreRecorded)
      _delays.All.push_back((now - _due) / std::chrono::duration<double, std::milli>(1));
  }

  const std::string _number;
  const bool _joinsQueue;  // after reaching the menu
  Delays& _delays;
  const Clock::time_point _came = Clock::now();
  std::atomic<double> _secondsToMenu = 0;
  ClientProtoFormatter _formatter;
  Clock::time_point _due;
  std::atomic<bool> _isPlaying = false;
  TcpClient _client;
};

struct Site {
  const TempFolder Folder;
  const PreciseDateTime Time;
  GameServer Server{{.DataFolder = Folder.Path(), .BuildsInBackground = true}, &TcpServer::Make, Time};
};

// Adds clients one by one. Of every four, `joiningOfFour` join the queue by themselves.
class Crowd {
 public:
  Crowd(int port, int joiningOfFour) : _port(port), _joiningOfFour(joiningOfFour) {}

  // Takes 5 ms. Clients in a match send a message there ten times per second.
  void Step(int size) {
    while (std::ssize(Players) < size) {
      const int number = int(Players.size()) + 1;
      Players.push_back(std::make_unique<Spectator>(_port, number, number % 4 < _joiningOfFour, Delays));
    }
    for (std::size_t player = _step % 20; player < Players.size(); player += 20) Players[player]->Play();
    std::this_thread::sleep_until(_begin + ++_step * 5ms);
  }

  struct Delays Delays;
  std::vector<std::unique_ptr<Spectator>> Players;

 private:
  const int _port;
  const int _joiningOfFour;
  const Clock::time_point _begin = Clock::now();
  std::size_t _step = 0;
};

// Reports the median, the 99th percentile and the maximum.
void Report(benchmark::State& state, const std::string& what, std::vector<double>& all) {
  std::ranges::sort(all);
  const auto at = [&](double part) { return all.at(std::size_t(part * double(all.size() - 1))); };
  state.counters[what + ", median"] = at(0.5);
  state.counters[what + ", 99 %"] = at(0.99);
  state.counters[what + ", worst"] = at(1);
}

// Starts a match with three bots for a registered player who isn't in one.
void BeginMatch(GameServer& server, int player, BotMaker& bots) {
  const PlayerSession* session = server.Find(player);
  if (session == nullptr || session->Profile() == nullptr || server.Matches.FindByPlayer(player) != nullptr)
    return;
  std::vector players{*session->Profile()};
  while (players.size() < MatchQueue::Places) players.push_back(bots.Make(players));
  server.Matches.Begin(players, 1 + player % 3);
}

// The delay with which players receive a tick. They join one after the other, so that the matches' ticks
// don't coincide. A match lasts 180 s: in that time, all of them end once, within a few seconds, and new ones
// begin.
//
// With 2,000 matches, ticks alone need six of eight cores, and for a fifth of the time, their threads wait
// while the server's loop reads the players' messages. A separate thread for the sockets was tried: it saved
// half of that time, but the latest ticks came as late as before.
void AServerFullOfMatches(benchmark::State& state) {
  PrepareBench();
  PrepareServer();
  const int matches = int(state.range(0)), seconds = int(state.range(1));
  Site site;
  const std::jthread serving([&](const std::stop_token& end) {
    BotMaker bots;
    for (int player = 1; !end.stop_requested(); player = player % matches + 1) {
      site.Server.Run(10ms);
      BeginMatch(site.Server, player, bots);
    }
  });

  Crowd crowd(site.Server.Port(), 0);
  for (int i = 0; i < 6000 + matches * 4; ++i) crowd.Step(std::min(i, matches));
  crowd.Delays.AreRecorded = true;
  for (auto _ : state) {
    for (int i = 0; i < seconds * 200; ++i) crowd.Step(matches);
  }
  crowd.Players.clear();
  state.counters["ticks a second"] = double(crowd.Delays.All.size()) / seconds;
  Report(state, "ms late", crowd.Delays.All);
}
BENCHMARK(AServerFullOfMatches)
    ->Args({100, 10})
    ->Args({1000, 180})
    ->Iterations(1)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kSecond);

// After a restart, all players return within ten seconds, together with as many new ones, and half of them
// want to play at once. Measures the time until each is in the menu, also with a disk that takes 50 ms for a
// sync: that must not delay the matches.
void ManyPlayersConnectAtOnce(benchmark::State& state) {
  PrepareBench();
  PrepareServer();
  const int people = int(state.range(0));
  syncMs = int(state.range(1));
  Site site;
  for (int number = 1; number <= people; number += 2) {
    const auto device = std::to_string(number);
    site.Server.Store.Register(Secret(device),
                               {{}, Economy::NewProfile(site.Server.Store.NewId(), "Number " + device, {})});
  }
  const std::jthread serving([&](const std::stop_token& end) {
    while (!end.stop_requested()) site.Server.Run(10ms);
  });

  Crowd crowd(site.Server.Port(), 2);
  crowd.Delays.AreRecorded = true;
  const auto isOnTheWay = [](const auto& player) { return player->SecondsToMenu() == 0; };
  for (auto _ : state) {
    for (int i = 1; i <= 2000 || std::ranges::any_of(crowd.Players, isOnTheWay); ++i)
      crowd.Step(std::min(i * people / 2000, people));
  }
  std::vector<double> waits;
  for (const auto& player : crowd.Players) waits.push_back(player->SecondsToMenu());
  crowd.Players.clear();
  syncMs = 0;
  Report(state, "s to the menu", waits);
  Report(state, "ms late", crowd.Delays.All);
}
BENCHMARK(ManyPlayersConnectAtOnce)
    ->Args({3000, 0})
    ->Args({3000, 50})
    ->Iterations(1)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kSecond);

}  // namespace
}  // namespace kelpo

// Replaces the C library's function, also for SQLite.
extern "C" int fdatasync(int file) {
  std::this_thread::sleep_for(std::chrono::milliseconds(kelpo::syncMs));
  return int(syscall(SYS_fdatasync, file));
}
