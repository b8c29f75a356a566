#include "server/GameServer.h"

#include <fmt/format.h>

#include "foundation/LogManager.h"
#include "machine/ChooseDataFolder.h"
#include "protocol/Form.h"

namespace kelpo {
namespace {

// Without this limit, one client could use up the file descriptors of the process.
constexpr int MaxConnectionsPerAddress = 1000;

}  // namespace

GameServer::GameServer(const Options& options, const MakeTcpServer& makeServer, const IClock& clock,
                       const IClock& wallClock)
    : Clock(clock),
      WallClock(wallClock),
      Store(ChooseDataFolder(options.DataFolder, PlayersFile::ExistsIn) / PlayersFile::Name,
            [this](const auto& work, const auto& done) { _network->DoInBackground(work, done); }),
      Schedule(wallClock),
      Matches(*this, options.Threads, options.BuildsInBackground),
      _role(options.Role),
      _network(makeServer(options.Address, options.Port, *this)) {
  Info(LogOf<GameServer>(), fmt::format("Listening on {}:{}", options.Address, Port()));
}

GameServer::~GameServer() = default;

void GameServer::Run(TimeSpan atMost) {
  _network->Run(std::min(atMost, Matches.UntilNextTick()));
  if (Clock.Now() - _lastPeriodicWork >= 100ms) RunPeriodicWork();
  Matches.Update();
}

void GameServer::Close() {
  Matches.Close();
  _closesAt = Clock.Now() + (_sessions.empty() ? 0s : 2s);
}

// Does everything that isn't urgent, ten times a second.
void GameServer::RunPeriodicWork() {
  // If the server itself was suspended, that time doesn't count as silence of the clients.
  const DateTime now = Clock.Now();
  const TimeSpan passed = std::min(now - std::exchange(_lastPeriodicWork, now), TimeSpan(200ms));
  Queue.Update();
  FollowWallClock();
  if (now - _lastCopy >= 24h) {
    _lastCopy = now;
    Store.Copy();
  }
  for (const auto& [connection, session] : _sessions)
    Try(connection, [&session = *session, passed] { session.Update(passed); });
  const ScheduleLocationS2C today = Schedule.Today();
  if (std::exchange(_today, today) != today) SendToAll(ScheduleLocationS2C(today));
}

// Notices when the system's time has jumped: it was set, or the machine slept. The clients then need the new
// time, and the day of the schedule even if it's the same, as their countdowns start when it arrives.
void GameServer::FollowWallClock() {
  const TimeSpan ahead = WallClock.Now() - Clock.Now(), change = ahead - _wallClockAhead;
  if (std::chrono::abs(change) < 1s) return;
  _wallClockAhead = ahead;
  Info(LogOf<GameServer>(), "The system's time has jumped, and the arena of the day follows it");
  for (const auto& [connection, session] : _sessions)
    Try(connection, [&session = *session, change] { session.OnTimeSet(change); });
  _today = {};
}

template <typename TWork>
void GameServer::Try(int connection, TWork work) {
  try {
    work();
  } catch (const std::exception& error) {
    Warn(LogOf<GameServer>(), fmt::format("Closing connection {} from {}: {}", connection,
                                          _network->Origin(connection), error.what()));
    _network->Disconnect(connection);
  }
}

void GameServer::TryIfConnected(int connection, const std::function<void()>& work) {
  if (_sessions.contains(connection)) Try(connection, work);
}

void GameServer::OnConnected(int connection) {
  if (_closesAt != LastDateTime) return _network->Disconnect(connection);
  auto session = std::make_unique<PlayerSession>(*this, Connection(*_network, connection, Clock));
  const std::string& origin = session->Origin();
  int& count = _connectionCounts[origin];
  if (count >= MaxConnectionsPerAddress && origin != ITcpServer::ThisMachine) {
    Warn(LogOf<GameServer>(), fmt::format("Too many connections from {}", origin));
    return _network->Disconnect(connection);
  }
  ++count;
  _sessions[connection] = std::move(session);
}

void GameServer::OnReceived(int connection, std::span<const std::byte> bytes) {
  TryIfConnected(connection, [&] { _sessions.at(connection)->Receive(bytes); });
}

void GameServer::OnDisconnected(int connection) {
  const auto ended = _sessions.extract(connection);
  if (ended.empty()) return;
  PlayerSession& session = *ended.mapped();
  const auto count = _connectionCounts.find(session.Origin());
  if (--count->second == 0) _connectionCounts.erase(count);
  if (!session.IsLoggedIn()) return;
  _players.erase(session.UserId());
  session.Room.Leave();
  Info(LogOf<GameServer>(), fmt::format("{} disconnected; {} online", session.ToString(), _players.size()));
  if (session.Profile() == nullptr && !session.IsWaiting())  // for the registration
    _unusedIds.insert(session.UserId());
}

std::int64_t GameServer::NewUserId() {
  return _unusedIds.empty() ? Store.NewId() : _unusedIds.extract(_unusedIds.begin()).value();
}

void GameServer::OnLoggedIn(PlayerSession& session) {
  _players[session.UserId()] = &session;
  Info(LogOf<GameServer>(),
       fmt::format("{} logged in from {}; {} online", session.ToString(), session.Origin(), _players.size()));
}

bool GameServer::CloseEarlierConnection(std::int64_t player) {
  const auto earlier = _players.extract(player);
  if (earlier.empty()) return false;
  earlier.mapped()->CloseAsReplaced();
  return earlier.mapped()->IsWaiting();
}

PlayerSession* GameServer::Find(std::int64_t player) const {
  const auto session = _players.find(player);
  return session == _players.end() ? nullptr : session->second;
}

bool GameServer::HasPlayer(const std::function<bool(const PlayerSession&)>& condition) const {
  return std::ranges::any_of(_players, [&](const auto& player) { return condition(*player.second); });
}

void GameServer::ChangeProfile(std::int64_t player, ProfileStore::Change change, ProfileStore::Callback done,
                               ProfileStore::IfDiskIsFull ifDiskIsFull) {
  Store.Update(
      player, std::move(change),
      [this, player, done = std::move(done)](ProfileStore::Outcome outcome,
                                             const ProfileStore::Account* account) {
        if (PlayerSession* session = Find(player); session != nullptr && account != nullptr)
          session->SetProfile(account->Profile);
        done(outcome, account);
      },
      ifDiskIsFull);
}

void GameServer::Send(std::int64_t player, PlayerMessage& message) {
  if (PlayerSession* session = Find(player)) session->Send(message);
}

void GameServer::SendToAll(PlayerMessage&& message) {
  for (const auto& [connection, session] : _sessions) {
    if (session->IsLoggedIn()) session->Send(message);
  }
}

}  // namespace kelpo
