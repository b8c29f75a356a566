#include "server/PlayerSession.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "server/GameServer.h"

namespace kelpo {
namespace {

constexpr int ExpensiveRequestCost = 10;  // messages, towards the rate limit
constexpr std::size_t MaxPostponedBytes = 256 * 1024;

constexpr unsigned In(RoomTypeCode room) { return 1u << static_cast<int>(room); }
constexpr unsigned Registration = In(RoomTypeCode::Registration), Menu = In(RoomTypeCode::Meta),
                   Queue = In(RoomTypeCode::MatchMaking), Pvp = In(RoomTypeCode::PVP),
                   Tutorial = In(RoomTypeCode::Tutorial), Anywhere = ~0u;

}  // namespace

// How a type of message is handled: in which rooms it is allowed, and by which function. In other rooms it is
// ignored, as it has probably arrived late.
struct PlayerSession::Request {
  // One of the session's parts answers the message.
  template <typename TPart, typename TMessage>
  Request(unsigned rooms, void (TPart::*answer)(const TMessage&), bool isForModerators = false)
      : Type(TMessage::TypeId),
        Rooms(rooms),
        IsForModerators(isForModerators),
        Answer([answer](PlayerSession& session, const PlayerMessage& message) {
          auto& part = std::get<TPart&>(std::tie(session._login, session.Room, session._menu));
          (part.*answer)(static_cast<const TMessage&>(message));
        }) {}

  // Whether the request is expensive: it writes to the disk (as all requests of menus do), sends much data,
  // or starts a match.
  bool IsExpensive() const {
    const bool isChange = (Rooms & ~(Registration | Menu | Tutorial)) == 0;
    return isChange || Type == DefsRequest::TypeId || Type == EnterRoomRequest::TypeId;
  }

  PlayerMessage::Type Type;
  unsigned Rooms;
  bool IsForModerators;
  std::function<void(PlayerSession& session, const PlayerMessage& message)> Answer;
};

const PlayerSession::Request* PlayerSession::Find(PlayerMessage::Type type) {
  constexpr bool ForModerators = true;
  static const Request requests[] = {
      {Anywhere, &PlayerLogin::Identify},
      {Anywhere, &PlayerLogin::LogIn},
      {Anywhere, &PlayerLogin::SendDefinitions},
      {Anywhere, &PlayerLogin::SendSchedule},
      {Anywhere, &PlayerLogin::Ping},
      {Registration, &PlayerLogin::Register},
      {Anywhere, &PlayerRoom::Join},
      {Anywhere, &PlayerRoom::Enter},
      {Tutorial, &PlayerRoom::SendTutorialPlayer},
      {Tutorial, &PlayerRoom::FinishTutorial},
      {Menu, &PlayerRoom::ResetTutorial, ForModerators},
      {Queue, &PlayerRoom::ShowSticker},
      {Queue, &PlayerRoom::LeaveQueue},
      {Pvp, &PlayerRoom::ForwardInput},
      {Anywhere, &MenuRequests::SendProfile},
      {Menu, &MenuRequests::Rename},
      {Menu, &MenuRequests::Equip},
      {Menu, &MenuRequests::ChangeSkin},
      {Menu, &MenuRequests::Upgrade},
      {Menu, &MenuRequests::OpenChest},
      {Menu, &MenuRequests::Buy},
      {Menu, &MenuRequests::SetShownLevel},
      {Anywhere, &MenuRequests::ChooseLevel, ForModerators},
      {Menu, &MenuRequests::GiveAllItems, ForModerators},
      {Menu, &MenuRequests::GiveBestChest, ForModerators},
  };
  const auto found = std::ranges::find(requests, type, &Request::Type);
  return found == std::end(requests) ? nullptr : found;
}

PlayerSession::PlayerSession(GameServer& server, Connection connection)
    : Room(server, *this),
      _server(server),
      _connection(std::move(connection)),
      _login(server, *this),
      _menu(server, *this) {}

std::string PlayerSession::ToString() const {
  const std::string player = fmt::format("Player {}", UserId());
  return _profile ? fmt::format("{} ({})", player, _profile->Name) : player;
}

void PlayerSession::Receive(std::span<const std::byte> bytes) {
  _postponedBytes = _postponed.empty() ? 0 : _postponedBytes + bytes.size();
  if (_postponedBytes > MaxPostponedBytes) throw BadClient("too many requests while the disk is busy");
  for (auto& message : _connection.Read(bytes)) {
    if (_isWaiting && !MayOvertake(*message)) {
      _postponed.push_back(std::move(message));
    } else {
      Handle(*message);
    }
  }
  if (IsLoggedIn()) _silentFor = {};
}

// Whether this message is handled at once, even if earlier ones wait for the disk: a match can't wait for it.
bool PlayerSession::MayOvertake(const PlayerMessage& message) const {
  const PlayerMessage::Type type = message.ClassType();
  return (type == ReadyMsg::TypeId && Room.Code() == RoomTypeCode::PVP) ||
         (type == PingDtoA2A::TypeId && IsLoggedIn());
}

void PlayerSession::HandlePostponed() {
  while (!_isWaiting && !_postponed.empty()) {
    const std::unique_ptr<PlayerMessage> message = std::move(_postponed.front());
    _postponed.pop_front();
    Handle(*message);
  }
}

ProfileStore::Callback PlayerSession::Await(ProfileStore::Callback answer) {
  _isWaiting = true;
  return [this, &server = _server, connection = _connection.Number(), answer = std::move(answer)](
             ProfileStore::Outcome outcome, const ProfileStore::Account* account) {
    server.TryIfConnected(connection, [&] {
      _isWaiting = false;
      answer(outcome, account);
      HandlePostponed();
    });
  };
}

void PlayerSession::Handle(const PlayerMessage& message) {
  const Request* request = Find(message.ClassType());
  if (request == nullptr) throw BadClient("a message that only servers send");
  const bool isFirst = request->Type == AuthRequest::TypeId || request->Type == ProtoIdentityDtoC2F::TypeId;
  if (!IsLoggedIn() && !isFirst) throw BadClient("a request before the login");
  if (request->IsForModerators && !IsModerator()) return;
  if ((request->Rooms & In(Room.Code())) == 0) return;
  if (request->IsExpensive()) _connection.CheckRateLimit(ExpensiveRequestCost);
  request->Answer(*this, message);
}

void PlayerSession::Update(TimeSpan passed) {
  _silentFor += passed;
  if (_silentFor > 10s && !IsLoggedIn() && !_isWaiting) throw BadClient("no login within 10 seconds");
  // Clients wait for the server as long. So the match simply goes on after a short failure of the network.
  if (_silentFor > 20s && Room.Code() == RoomTypeCode::PVP)
    throw BadClient("no message for 20 seconds during a match");
  _sinceExpiryCheck += passed;
  if (_profile && !_isWaiting && _sinceExpiryCheck >= 1s) {
    _sinceExpiryCheck = {};
    RemoveExpiredResources();
  }
}

void PlayerSession::RemoveExpiredResources() {
  const auto expire = [now = _server.WallClock.Now()](UserProfileEntry& profile) {
    return Economy::Expire(profile, now);
  };
  if (UserProfileEntry profile = *_profile; !expire(profile)) return;
  ChangeProfile(expire, [this](bool isStored) {
    if (isStored) SendProfile();
  });
}

// The player's resources still expire after the same time. Otherwise, those of players who came before the
// machine knew the date would be lost at this moment.
void PlayerSession::OnTimeSet(TimeSpan change) {
  if (!IsLoggedIn()) return;
  _login.SendTime();
  _sinceExpiryCheck = {};  // until the new times are stored
  const auto move = [change](UserProfileEntry& profile) {
    for (auto& [resource, time] : profile.ResourceExpireTime) time += change;
  };
  const auto send = [&server = _server, player = UserId()](ProfileStore::Outcome,
                                                           const ProfileStore::Account*) {
    if (PlayerSession* session = server.Find(player)) session->SendProfile();
  };
  if (_profile) _server.ChangeProfile(UserId(), move, send);
}

void PlayerSession::ChangeProfile(ProfileStore::Change change, std::function<void(bool isStored)> done) {
  _server.ChangeProfile(
      UserId(), std::move(change),
      Await([done = std::move(done)](ProfileStore::Outcome outcome, const ProfileStore::Account*) {
        done(outcome == ProfileStore::Outcome::Done);
      }));
}

void PlayerSession::ChangeAndSendProfile(ProfileStore::Change change) {
  ChangeProfile(std::move(change), [this](bool) { SendProfile(); });
}

void PlayerSession::SendProfile() {
  if (_profile) Send(With(&GetProfileResponse::Diff, *_profile));
}

void PlayerSession::CloseAsReplaced() {
  Room.Leave();
  _login.LogOut();
  _postponed.clear();
  _connection.Close();
}

}  // namespace kelpo
