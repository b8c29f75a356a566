#include <benchmark/benchmark.h>

#include <atomic>
#include <thread>

#include "client/contexts/RegistrationContext.h"
#include "client/contexts/UserProfileContext.h"
#include "client/fixtures/HeadlessClient.h"
#include "foundation/PreciseDateTime.h"
#include "machine/fixtures/TempFolder.h"
#include "reactive/fixtures/PrepareBench.h"
#include "server/GameServer.h"
#include "server/fixtures/Prepare.h"

namespace kelpo {
namespace {

// Client and server as in the game: each on a thread of its own, with the loopback network between them.
class Game {
 public:
  Game() {
    PrepareBench(LogLevel::None);
    PrepareServer();
    _server = std::make_unique<GameServer>(GameServer::Options{.DataFolder = _folder.Path()},
                                           &TcpServer::Make, _clock);
    _thread = std::thread([this] {
      while (!_isEnding) _server->Run(100ms);
    });
    const auto newcomer = Connect();
    newcomer->Client.Rooms.Room()->RequestContext<RegistrationContext>()->Register("Anna");
    const BaseRoom* registration = newcomer->Client.Rooms.Room();
    while (newcomer->Client.Rooms.Room() == registration) newcomer->Stage.RunFrame(1ms);
  }
  ~Game() {
    _isEnding = true;
    _thread.join();
  }

  // Connects a client, and runs its frames until it is in the first room.
  std::unique_ptr<HeadlessClient> Connect() {
    auto client = std::make_unique<HeadlessClient>(_clock, &TcpClient::Make, _server->Port());
    bool isThere = false;
    const Disposable waiting =
        client->Client.Rooms.OnRoomReady.Subscribe([&](RoomTypeCode) { isThere = true; });
    client->Connect();
    while (!isThere) client->Stage.RunFrame(1ms);
    return client;
  }

 private:
  const TempFolder _folder;
  const PreciseDateTime _clock;
  std::unique_ptr<GameServer> _server;
  std::atomic<bool> _isEnding = false;
  std::thread _thread;
};

void FromConnectionToMenu(benchmark::State& state) {
  Game game;
  for (auto _ : state) game.Connect();
}
BENCHMARK(FromConnectionToMenu)->UseRealTime()->Unit(benchmark::kMillisecond);

// Measures until the change is stored and the client has the new profile. The server disconnects clients that
// send more than 100 requests per second.
void ChangeProfile(benchmark::State& state) {
  Game game;
  const auto client = game.Connect();
  const auto profile = client->Client.Rooms.Room()->RequestContext<UserProfileContext>();
  std::string name = "Anna";
  for (auto _ : state) {
    name = name == "Anna" ? "Bert" : "Anna";
    client->Client.Api.ChangeName(name);
    while (profile->Name() != name) client->Stage.RunFrame({});
  }
}
BENCHMARK(ChangeProfile)->UseRealTime()->Iterations(60)->Unit(benchmark::kMicrosecond);

// The CPU time that a server without clients uses.
void IdleSecond(benchmark::State& state) {
  Game game;
  for (auto _ : state) std::this_thread::sleep_for(1s);
}
BENCHMARK(IdleSecond)->UseRealTime()->MeasureProcessCPUTime()->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace kelpo
