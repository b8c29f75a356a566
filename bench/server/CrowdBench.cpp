#include <benchmark/benchmark.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "engine/TempFolder.h"
#include "engine/machine/TcpClient.h"
#include "foundation/PreciseDateTime.h"
#include "protocol/ClientProtoFormatter.h"
#include "reactive/fixtures/PrepareBench.h"
#include "server/BotMaker.h"
#include "server/GameServer.h"
#include "server/fixtures/Prepare.h"

namespace kelpo {
namespace {

using Clock = std::chrono::steady_clock;

// By how many milliseconds each news of a match came late, to anybody. The network's thread writes it.
struct Delays {
  std::atomic<bool> AreCounted = false;
  std::vector<double> All{};
};

// Goes into each match that he is called to, and only looks on there.
class Onlooker final : private ITcpListener {
 public:
  Onlooker(int port, int number, Delays& delays)
      : _number(std::to_string(number)), _delays(delays), _client("127.0.0.1", port, *this) {
    _client.Connect();
  }

  void Play() {
    if (_isPlaying) Say(ReadyMsg());
  }

 private:
  void Join(RoomTypeCode room) {
    JoinRoomRequest request;
    request.RequestedRoomType = room;
    Say(std::move(request));
    Say(EnterRoomRequest());
  }
  void Say(PlayerMessage&& message) {
    const auto frame = ClientProtoFormatter().Format(message);
    const auto bytes = std::as_bytes(std::span(frame));
    _client.Send({bytes.begin(), bytes.end()});
  }

  void OnConnected() override {
    AuthRequest login;
    login.AuthType = AuthType::Device;
    login.Token = _number;
    CreateProfileRequest profile;
    profile.UserName = "Number " + _number;
    Say(ProtoIdentityDtoC2F());
    Say(std::move(login));
    Join(RoomTypeCode::Null);
    Say(std::move(profile));
    Join(RoomTypeCode::Meta);
  }
  void OnDisconnected() override { throw std::runtime_error("Somebody was thrown out."); }
  void OnSocketError(const std::string& name) override { throw std::runtime_error(name); }
  void OnReceived(std::span<const std::byte> bytes) override {
    const std::span chunk(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    for (const ReceivedMessage& message : _formatter.ReadPlayerMessages(chunk)) Hear(message.type);
  }
  void Hear(PlayerMessage::Type message) {
    if (message == StartMatchResponse::TypeId) {
      Join(RoomTypeCode::PVP);
      _due = Clock::time_point::max() - 1s;
      _isPlaying = true;
    } else if (message == MatchResultsResponse::TypeId) {
      _isPlaying = false;
    } else if (message == EventsMsg::TypeId) {
      const auto now = Clock::now();
      _due = std::min(_due + 100ms, now);  // since the tick that came soonest
      if (_delays.AreCounted)
        _delays.All.push_back((now - _due) / std::chrono::duration<double, std::milli>(1));
    }
  }

  const std::string _number;
  Delays& _delays;
  ClientProtoFormatter _formatter;
  Clock::time_point _due;
  std::atomic<bool> _isPlaying = false;
  TcpClient _client;
};

// Each who has registered plays match after match with three bots.
void BeginMatch(GameServer& server, int player, BotMaker& bots) {
  const Guest* guest = server.Find(player);
  if (guest == nullptr || guest->Profile() == nullptr || server.Matches.Of(player) != nullptr) return;
  std::vector players{*guest->Profile()};
  while (players.size() < MatchQueue::Places) players.push_back(bots.Make(players));
  server.Matches.Begin(players, 1 + player % 3);
}

// How late players hear of a tick. They come one after the other, so the matches' ticks don't fall together.
void AServerFullOfMatches(benchmark::State& state) {
  PrepareBench();
  PrepareServer();
  const int matches = int(state.range(0)), seconds = int(state.range(1));
  const TempFolder folder;
  const PreciseDateTime time;
  GameServer server(
      {.DataFolder = folder.Path()},
      [](const std::string& address, int port, ITcpServerListener& listener) {
        return std::make_unique<TcpServer>(address, port, listener);
      },
      time);
  const std::jthread serving([&](const std::stop_token& end) {
    BotMaker bots;
    for (int player = 1; !end.stop_requested(); player = player % matches + 1) {
      server.Run(10ms);
      BeginMatch(server, player, bots);
    }
  });

  Delays delays;
  std::vector<std::unique_ptr<Onlooker>> players;
  const auto play = [&](int forSeconds) {
    const auto begin = Clock::now();
    for (int i = 0; i < forSeconds * 200; ++i) {
      if (std::ssize(players) < matches)
        players.push_back(std::make_unique<Onlooker>(server.Port(), int(players.size()) + 1, delays));
      for (std::size_t player = std::size_t(i % 20); player < players.size(); player += 20)
        players[player]->Play();
      std::this_thread::sleep_until(begin + i * 5ms);
    }
  };
  play(30 + matches / 50);
  delays.AreCounted = true;
  for (auto _ : state) play(seconds);
  players.clear();

  std::vector<double>& all = delays.All;
  std::ranges::sort(all);
  const auto late = [&](double part) { return all.at(std::size_t(part * double(all.size() - 1))); };
  state.counters["ticks a second"] = double(all.size()) / seconds;
  state.counters["ms late, median"] = late(0.5);
  state.counters["ms late, 99 %"] = late(0.99);
  state.counters["ms late, worst"] = late(1);
}
BENCHMARK(AServerFullOfMatches)
    ->Args({100, 10})
    ->Args({1000, 180})
    ->Iterations(1)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kSecond);

}  // namespace
}  // namespace kelpo
