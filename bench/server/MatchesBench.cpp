#include <benchmark/benchmark.h>

#include <atomic>

#include "foundation/fixtures/TestClock.h"
#include "machine/fixtures/TempFolder.h"
#include "protocol/ClientProtoFormatter.h"
#include "reactive/fixtures/PrepareBench.h"
#include "server/GameServer.h"
#include "server/fixtures/Prepare.h"

namespace kelpo {
namespace {

// Clients that join a match and only watch it. There is no network: nothing is really sent.
class Crowd final : public ITcpServer {
 public:
  explicit Crowd(ITcpServerListener& server) : _server(server) {}

  std::atomic<std::size_t> BytesToClients = 0;

  int Connect() {
    _server.OnConnected(++_count);
    Receive(_count, ProtoIdentityDtoC2F());
    AuthRequest login;
    login.AuthType = AuthType::Device;
    login.Token = std::to_string(_count);
    Receive(_count, std::move(login));
    Join(_count, RoomTypeCode::Null);
    CreateProfileRequest profile;
    profile.UserName = "Number " + std::to_string(_count);
    Receive(_count, std::move(profile));
    Join(_count, RoomTypeCode::Meta);  // the tutorial comes first
    Join(_count, RoomTypeCode::MatchMaking);
    return _count;
  }
  void Join(int client, RoomTypeCode room) {
    JoinRoomRequest request;
    request.RequestedRoomType = room;
    Receive(client, std::move(request));
    Receive(client, EnterRoomRequest());
  }
  void Receive(int client, PlayerMessage&& message) {
    const auto frame = ClientProtoFormatter().Format(message);
    _server.OnReceived(client, std::as_bytes(std::span(frame)));
  }

 private:
  int Port() const override { return 1; }
  void Run(TimeSpan) override {}
  void Send(int, std::vector<std::byte> bytes) override { BytesToClients += bytes.size(); }
  std::size_t Unsent(int) const override { return 0; }
  std::string Origin(int) const override { return {}; }
  void Disconnect(int) override { throw std::logic_error("A client was disconnected."); }

  ITcpServerListener& _server;
  int _count = 0;
};

// A tick of all matches on one server, half a minute after they began. In each, one person watches and three
// bots play: where nobody walks, no enemy appears, and a tick costs next to nothing. To see what one core
// carries, run it with `taskset -c 0`.
void ATickOfMatches(benchmark::State& state) {
  PrepareBench(LogLevel::None);
  PrepareServer();
  GlobalConfiguration::Server().BotService = {};  // bots join at once
  const int matches = int(state.range(0));
  const TempFolder folder;
  TestClock clock;
  Crowd* crowd = nullptr;
  GameServer server(
      {.DataFolder = folder.Path()},
      [&](const std::string&, int, ITcpServerListener& listener) {
        auto made = std::make_unique<Crowd>(listener);
        crowd = made.get();
        return made;
      },
      clock);

  std::vector<int> players;
  const auto tick = [&] {
    for (const int player : players) crowd->Receive(player, ReadyMsg());
    clock.Pass(100ms);
    server.Run({});
  };
  for (int match = 0; match < matches; ++match) {
    const int player = crowd->Connect();
    while (server.Matches.FindByPlayer(player) == nullptr) tick();
    crowd->Join(player, RoomTypeCode::PVP);
    players.push_back(player);
  }
  for (int i = 0; i < 300; ++i) tick();

  crowd->BytesToClients = 0;
  const auto begin = std::chrono::steady_clock::now();
  for (auto _ : state) tick();
  const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
  using benchmark::Counter;
  const double seconds = double(state.iterations()) / 10;
  state.counters["bytes per second and player"] =
      double(crowd->BytesToClients) / seconds / double(players.size());
  state.counters["matches a core carries"] =
      Counter(double(state.iterations()) * matches / 10, Counter::kIsRate);
  state.counters["matches this machine carries"] = double(state.iterations()) * matches / 10 / took.count();
}
BENCHMARK(ATickOfMatches)
    ->Arg(1)
    ->Arg(50)
    ->Arg(200)
    ->Iterations(600)
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kelpo
