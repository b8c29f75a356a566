#include "server/GameServer.h"

#include <fmt/format.h>

#include "engine/machine/ChooseDataFolder.h"
#include "foundation/LogManager.h"

namespace kelpo {

GameServer::GameServer(const Options& options, const MakeTcpServer& makeServer, const IClock& clock)
    : Clock(clock),
      Store(ChooseDataFolder(options.DataFolder, PlayersFile::IsIn) / PlayersFile::Name),
      Schedule(clock),
      _role(options.Role),
      _network(makeServer(options.Address, options.Port, *this)) {
  Info(LogOf<GameServer>(), fmt::format("Listening on {}:{}", options.Address, Port()));
}

GameServer::~GameServer() = default;

void GameServer::Run(TimeSpan atMost) {
  _network->Run(std::min(atMost, Matches.UntilNextTick()));
  if (Clock.Now() - _lastLook >= 100ms) LookAround();
  Matches.Update();
}

void GameServer::Close() {
  Matches.Close();
  _closes = Clock.Now() + (_guests.empty() ? 0s : 2s);
}

// Does everything that isn't urgent, ten times a second.
void GameServer::LookAround() {
  // If the server itself was suspended, that time doesn't count as silence of the clients.
  const DateTime now = Clock.Now();
  const TimeSpan passed = std::min(now - std::exchange(_lastLook, now), TimeSpan(200ms));
  Queue.Update();
  Matches.EndAbandoned();
  for (const auto& [connection, guest] : _guests)
    Try(connection, [&guest = *guest, passed] { guest.Update(passed); });
  const ScheduleLocationS2C today = Schedule.Today();
  if (std::exchange(_day, today.CurrentScheduleIndex) != today.CurrentScheduleIndex)
    SendToAll(ScheduleLocationS2C(today));
}

template <typename TWork>
void GameServer::Try(int connection, TWork work) {
  try {
    work();
  } catch (const std::exception& error) {
    Warn(LogOf<GameServer>(), fmt::format("Connection {} from {} ends: {}", connection,
                                          _network->Origin(connection), error.what()));
    _network->Disconnect(connection);
  }
}

void GameServer::OnConnected(int connection) {
  if (_closes != LastDateTime) return _network->Disconnect(connection);
  _guests[connection] = std::make_unique<Guest>(*this, Connection(*_network, connection, Clock));
}

void GameServer::OnReceived(int connection, std::span<const std::byte> bytes) {
  const auto guest = _guests.find(connection);
  if (guest != _guests.end()) Try(connection, [&] { guest->second->Receive(bytes); });
}

void GameServer::OnDisconnected(int connection) {
  const auto guest = _guests.extract(connection);
  if (guest.empty()) return;
  _players.erase(guest.mapped()->UserId());
  guest.mapped()->Leave();
  if (guest.mapped()->IsLoggedIn())
    Info(LogOf<GameServer>(), fmt::format("Player {} has left", guest.mapped()->UserId()));
  if (guest.mapped()->IsLoggedIn() && guest.mapped()->Profile() == nullptr)
    _unusedIds.insert(guest.mapped()->UserId());
}

// Limits the registrations from one address, as each takes disk space for good: a thousand at once, then one
// in five seconds.
bool GameServer::MayRegister(const std::string& origin) {
  if (origin == "127.0.0.1") return true;
  constexpr TimeSpan Each = 5s;
  const DateTime now = Clock.Now(), earliest = now - 1000 * Each;
  std::erase_if(_registered, [earliest](const auto& one) { return one.second <= earliest; });
  DateTime& used = _registered.try_emplace(origin, earliest).first->second;
  if (used + Each > now) return false;
  used += Each;
  return true;
}

std::int64_t GameServer::NewUserId() {
  return _unusedIds.empty() ? Store.NewId() : _unusedIds.extract(_unusedIds.begin()).value();
}

void GameServer::OnLoggedIn(Guest& guest) {
  if (Guest* before = std::exchange(_players[guest.UserId()], &guest)) before->Replace();
}

Guest* GameServer::Find(std::int64_t player) const {
  const auto guest = _players.find(player);
  return guest == _players.end() ? nullptr : guest->second;
}

void GameServer::Send(std::int64_t player, PlayerMessage& message) {
  if (Guest* guest = Find(player)) guest->Send(message);
}

void GameServer::SendToAll(PlayerMessage&& message) {
  for (const auto& [connection, guest] : _guests) {
    if (guest->IsLoggedIn()) guest->Send(message);
  }
}

}  // namespace kelpo
