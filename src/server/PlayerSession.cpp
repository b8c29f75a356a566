#include "server/PlayerSession.h"

#include <fmt/format.h>

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/Configuration.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/LevelDef.h"
#include "definitions/MatchmakingStickerDef.h"
#include "foundation/LogManager.h"
#include "server/GameServer.h"
#include "server/PlayerName.h"

namespace kelpo {
namespace {

constexpr int ExpensiveRequestCost = 10;  // messages, towards the rate limit
constexpr std::size_t MaxWaitingBytes = 256 * 1024;

constexpr unsigned In(RoomTypeCode room) { return 1u << static_cast<int>(room); }
constexpr unsigned Registration = In(RoomTypeCode::Registration), Menu = In(RoomTypeCode::Meta),
                   Queue = In(RoomTypeCode::MatchMaking), Pvp = In(RoomTypeCode::PVP),
                   Tutorial = In(RoomTypeCode::Tutorial), Anywhere = ~0u;

}  // namespace

// How a type of message is handled: in which rooms it is allowed, and by which function. In other rooms it is
// ignored, as it has probably arrived late.
struct PlayerSession::Request {
  PlayerMessage::Type Type;
  unsigned Rooms;
  void (*Answer)(PlayerSession& session, const PlayerMessage& message);
  bool IsForModerators = false;

  // Whether the request is expensive: it writes to the disk (as all requests of menus do), sends much data,
  // or starts a match.
  bool IsExpensive() const {
    const bool isChange = (Rooms & ~(Registration | Menu | Tutorial)) == 0;
    return isChange || Type == DefsRequest::TypeId || Type == EnterRoomRequest::TypeId;
  }

  template <typename TMessage, void (PlayerSession::*Handle)(const TMessage&)>
  static Request Of(unsigned rooms, bool isForModerators = false) {
    return {TMessage::TypeId, rooms,
            [](PlayerSession& session, const PlayerMessage& message) {
              (session.*Handle)(static_cast<const TMessage&>(message));
            },
            isForModerators};
  }
};

const PlayerSession::Request* PlayerSession::Find(PlayerMessage::Type type) {
  constexpr bool ForModerators = true;
  static const Request requests[] = {
      Request::Of<ProtoIdentityDtoC2F, &PlayerSession::Ignore>(Anywhere),
      Request::Of<AuthRequest, &PlayerSession::LogIn>(Anywhere),
      Request::Of<DefsRequest, &PlayerSession::SendDefinitions>(Anywhere),
      Request::Of<PingDtoA2A, &PlayerSession::Ping>(Anywhere),
      Request::Of<GetScheduleLocationC2S, &PlayerSession::SendSchedule>(Anywhere),
      Request::Of<JoinRoomRequest, &PlayerSession::JoinRoom>(Anywhere),
      Request::Of<EnterRoomRequest, &PlayerSession::EnterRoom>(Anywhere),
      Request::Of<GetProfileRequest, &PlayerSession::GetProfile>(Anywhere),
      Request::Of<CreateProfileRequest, &PlayerSession::Register>(Registration),
      Request::Of<ChangeNameOperationRequest, &PlayerSession::Rename>(Menu),
      Request::Of<SaveInventorySlotsRequest, &PlayerSession::Equip>(Menu),
      Request::Of<ChangeBodyOperationRequest, &PlayerSession::Equip>(Menu),
      Request::Of<UpdateInventoryOperationRequest, &PlayerSession::Upgrade>(Menu),
      Request::Of<ChestOpenOperationRequest, &PlayerSession::OpenChest>(Menu),
      Request::Of<BuyOperationRequest, &PlayerSession::Buy>(Menu),
      Request::Of<UpdateShownLevelRequest, &PlayerSession::SetShownLevel>(Menu),
      Request::Of<GetTutorialPlayerC2S, &PlayerSession::SendTutorialPlayer>(Tutorial),
      Request::Of<SetTutorialShownRequest, &PlayerSession::FinishTutorial>(Tutorial),
      Request::Of<ShowStickerRequest, &PlayerSession::ShowSticker>(Queue),
      Request::Of<ExitMatchMakingRequest, &PlayerSession::LeaveQueue>(Queue),
      Request::Of<ReadyMsg, &PlayerSession::ForwardInput>(Pvp),
      Request::Of<CC_ScheduleSetCurrentLocationC2S, &PlayerSession::ChooseLevel>(Anywhere, ForModerators),
      Request::Of<CC_ResetTutorialC2S, &PlayerSession::ResetTutorial>(Menu, ForModerators),
      Request::Of<CC_HandAllInventoryC2S, &PlayerSession::GiveAllItems>(Menu, ForModerators),
      Request::Of<CC_HandChestC2S, &PlayerSession::GiveBestChest>(Menu, ForModerators),
  };
  const auto found = std::ranges::find(requests, type, &Request::Type);
  return found == std::end(requests) ? nullptr : found;
}

PlayerSession::PlayerSession(GameServer& server, Connection connection)
    : _server(server), _connection(std::move(connection)) {}

std::string PlayerSession::ToString() const {
  const std::string player = fmt::format("Player {}", _userId);
  return _profile ? fmt::format("{} ({})", player, _profile->Name) : player;
}

void PlayerSession::Receive(std::span<const std::byte> bytes) {
  _waitingBytes = _waiting.empty() ? 0 : _waitingBytes + bytes.size();
  if (_waitingBytes > MaxWaitingBytes) throw BadClient("too many requests while the disk is busy");
  for (auto& message : _connection.Read(bytes)) {
    if (_isWaiting && !MayOvertake(*message)) {
      _waiting.push_back(std::move(message));
    } else {
      Handle(*message);
    }
  }
  if (IsLoggedIn()) _silentFor = {};
}

// Whether this message is handled at once, even if earlier ones wait for the disk: a match can't wait for it.
bool PlayerSession::MayOvertake(const PlayerMessage& message) const {
  const PlayerMessage::Type type = message.ClassType();
  return (type == ReadyMsg::TypeId && _room == RoomTypeCode::PVP) ||
         (type == PingDtoA2A::TypeId && IsLoggedIn());
}

void PlayerSession::HandleWaiting() {
  while (!_isWaiting && !_waiting.empty()) {
    const std::unique_ptr<PlayerMessage> message = std::move(_waiting.front());
    _waiting.pop_front();
    Handle(*message);
  }
}

// Makes a callback for the store. Further messages wait until it has run; if the session ends before, it
// doesn't run.
ProfileStore::Callback PlayerSession::Await(ProfileStore::Callback answer) {
  _isWaiting = true;
  return [this, &server = _server, connection = _connection.Number(), answer = std::move(answer)](
             ProfileStore::Outcome outcome, const ProfileStore::Account* account) {
    server.TryIfConnected(connection, [&] {
      _isWaiting = false;
      answer(outcome, account);
      HandleWaiting();
    });
  };
}

void PlayerSession::Handle(const PlayerMessage& message) {
  const Request* request = Find(message.ClassType());
  if (request == nullptr) throw BadClient("a message that only servers send");
  const bool isFirst = request->Type == AuthRequest::TypeId || request->Type == ProtoIdentityDtoC2F::TypeId;
  if (!IsLoggedIn() && !isFirst) throw BadClient("a request before the login");
  if (request->IsForModerators && !IsModerator()) return;
  if ((request->Rooms & In(_room)) == 0) return;
  if (request->IsExpensive()) _connection.CheckRateLimit(ExpensiveRequestCost);
  request->Answer(*this, message);
}

void PlayerSession::Update(TimeSpan passed) {
  _silentFor += passed;
  if (_silentFor > 10s && !IsLoggedIn() && !_isWaiting) throw BadClient("no login within 10 seconds");
  // Clients wait for the server as long. So the match simply goes on after a short failure of the network.
  if (_silentFor > 20s && _room == RoomTypeCode::PVP)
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
  SendTime();
  _sinceExpiryCheck = {};  // until the new times are stored
  const auto move = [change](UserProfileEntry& profile) {
    for (auto& [resource, time] : profile.ResourceExpireTime) time += change;
  };
  const auto send = [&server = _server, player = _userId](ProfileStore::Outcome,
                                                          const ProfileStore::Account*) {
    if (PlayerSession* session = server.Find(player)) session->SendProfile();
  };
  if (_profile) _server.ChangeProfile(_userId, move, send);
}

void PlayerSession::ChangeProfile(ProfileStore::Change change, std::function<void(bool isStored)> done) {
  _server.ChangeProfile(
      _userId, std::move(change),
      Await([done = std::move(done)](ProfileStore::Outcome outcome, const ProfileStore::Account*) {
        done(outcome == ProfileStore::Outcome::Done);
      }));
}

void PlayerSession::ChangeAndSendProfile(ProfileStore::Change change) {
  ChangeProfile(std::move(change), [this](bool) { SendProfile(); });
}

// Changes, stores and sends the profile, and then sends the answer: what `change` has returned, or `failure`
// if the profile can't be stored.
template <typename TChange, typename TAnswer>
void PlayerSession::ChangeProfileAndAnswer(TChange change, TAnswer failure) {
  const auto success = std::make_shared<TAnswer>();
  ChangeProfile([change, success](UserProfileEntry& profile) { *success = change(profile); },
                [this, success, failure](bool isStored) {
                  SendProfile();
                  Send(TAnswer(isStored ? *success : failure));
                });
}

void PlayerSession::SendProfile() {
  if (_profile) Send(With(&GetProfileResponse::Diff, *_profile));
}

// ---- Before the menu

void PlayerSession::LogIn(const AuthRequest& request) {
  if (IsLoggedIn()) return;
  // Only logins by device are supported: this server can't verify accounts of other services.
  if (request.AuthType != AuthType::Device || request.Token.empty()) {
    AuthResponse response;
    response.Code = StatusCode::Error;
    response.Status = LoginResultTypeCode::NoService;
    return Send(std::move(response));
  }
  _token = request.Token;
  FindAccount();
}

void PlayerSession::FindAccount() {
  _server.Store.Find(_token,
                     Await([this](ProfileStore::Outcome outcome, const ProfileStore::Account* account) {
                       if (outcome == ProfileStore::Outcome::Failed)
                         throw std::runtime_error("Can't read the account.");
                       LogIn(account);
                     }));
}

// Logs in a player, who has no account before the registration.
void PlayerSession::LogIn(const ProfileStore::Account* account) {
  // The account is outdated if an earlier connection has just changed it.
  if (account && _server.CloseEarlierConnection(account->Profile.Id)) return FindAccount();
  _role = account ? account->Role : _server.RoleOfNewPlayers();
  if (account) _profile = account->Profile;
  _userId = _profile ? _profile->Id : _server.NewUserId();
  _server.OnLoggedIn(*this);
  if (!_profile) return Welcome();

  // Players who lost the connection in the tutorial see it again, but only once: it could fail each time.
  const bool hasSeenTutorial = _profile->IsTutorialShown;
  const auto update = [](UserProfileEntry& profile) {
    const bool hadRemovedItems = Economy::ReplaceRemovedItems(profile);
    const bool hasNewSkins = Economy::GiveNewInitialSkins(profile);
    return !std::exchange(profile.IsTutorialShown, true) || hadRemovedItems || hasNewSkins;
  };
  if (UserProfileEntry profile = *_profile; !update(profile)) return Welcome();
  ChangeProfile(update, [this, hasSeenTutorial](bool isStored) {
    if (!hasSeenTutorial) _tutorial = isStored ? TutorialState::Next : TutorialState::Unpaid;
    Welcome();
  });
}

void PlayerSession::Welcome() {
  AuthResponse response;
  response.Code = StatusCode::Ok;
  response.UserId = _userId;
  response.UserRole = _role;
  Send(std::move(response));
  SendTime();
  Send(_server.Schedule.Today());
}

void PlayerSession::SendTime() { Send(With(&ServerTimeS2C::ServerDatetime, _server.WallClock.Now())); }

void PlayerSession::SendDefinitions(const DefsRequest& request) {
  const GameVersion& own = GlobalConfiguration::GameVersion;
  const GameVersion theirs = request.Version.value_or(GameVersion());
  if (!own.SerializerHash.empty() && !theirs.SerializerHash.empty() &&
      own.SerializerHash != theirs.SerializerHash) {
    return Send(With(&WrongVersionResponse::Version, own));
  }
  Send(With(&DefsResponse::Defs, BaseDataFacade::Instance().ToCache()));
}

void PlayerSession::Ping(const PingDtoA2A& ping) { Send(PingDtoA2A(ping)); }

void PlayerSession::SendSchedule(const GetScheduleLocationC2S&) { Send(_server.Schedule.Today()); }

void PlayerSession::Register(const CreateProfileRequest& request) {
  const auto answer = [this](CreateProfileStatus status) {
    Send(With(&CreateProfileResponse::Status, status));
  };
  if (_profile) return answer(CreateProfileStatus::ServerError);
  const String name = TrimName(request.UserName);
  if (!IsValidName(name)) return answer(CreateProfileStatus::InvalidLength);
  if (!_server.Registrations.TryUse(Origin())) {
    Warn(LogOf<PlayerSession>(), fmt::format("Too many registrations from {}", Origin()));
    return answer(CreateProfileStatus::ServerError);
  }
  _server.Store.Register(
      _token, {_role, Economy::NewProfile(_userId, name, _server.WallClock.Now())},
      Await([this, answer](ProfileStore::Outcome outcome, const ProfileStore::Account* account) {
        if (outcome == ProfileStore::Outcome::NameTaken) return RefuseName();
        if (outcome == ProfileStore::Outcome::Failed) return answer(CreateProfileStatus::ServerError);
        _profile = account->Profile;
        _tutorial = TutorialState::Next;
        Info(LogOf<PlayerSession>(), fmt::format("Player {} registered as {}", _userId, _profile->Name));
        answer(CreateProfileStatus::Success);
      }));
}

// The registration of a lost connection can arrive after the next login. Then the player has an account, and
// every name would be refused; but the client still uses another id, so it must log in again.
void PlayerSession::RefuseName() {
  _server.Store.Find(_token, Await([this](ProfileStore::Outcome, const ProfileStore::Account* account) {
                       if (account != nullptr) throw std::runtime_error("registered on another connection");
                       Send(With(&CreateProfileResponse::Status, CreateProfileStatus::Duplicate));
                     }));
}

// ---- Rooms

void PlayerSession::JoinRoom(const JoinRoomRequest& request) {
  const RoomTypeCode wanted = request.RequestedRoomType;
  if (_room != RoomTypeCode::Tutorial || _profile->IsTutorialShown) return JoinRoom(wanted);
  ChangeProfile([](UserProfileEntry& profile) { profile.IsTutorialShown = true; },  // skipped
                [this, wanted](bool isStored) {
                  if (isStored) _tutorial = TutorialState::Over;
                  JoinRoom(wanted);
                });
}

void PlayerSession::JoinRoom(RoomTypeCode wanted) {
  LeaveRoom();
  const bool givesUp = wanted != RoomTypeCode::Null && wanted != RoomTypeCode::PVP;
  if (MatchHost* match = _server.Matches.FindByPlayer(_userId); givesUp && match != nullptr)
    match->GiveUp(_userId);
  const JoinRoomDescriptor room = ChooseRoom(wanted);
  _room = room.RoomCode;
  _hasEntered = _hasPlayed = false;
  Send(With(&JoinRoomResponse::Descriptor, room));
}

JoinRoomDescriptor PlayerSession::ChooseRoom(RoomTypeCode wanted) {
  if (!_profile) return {RoomTypeCode::Registration};
  if (wanted == RoomTypeCode::Null || wanted == RoomTypeCode::PVP) {
    if (const MatchHost* match = _server.Matches.FindByPlayer(_userId)) {
      _playersOfLastMatch = match->Players();
      return {RoomTypeCode::PVP, match->Level()};
    }
  }
  const bool isTutorialNext = _tutorial == TutorialState::Next;
  if (isTutorialNext) _tutorial = TutorialState::Unpaid;
  if (isTutorialNext || wanted == RoomTypeCode::Tutorial) return {RoomTypeCode::Tutorial, TutorialLevel};
  if (wanted == RoomTypeCode::MatchMaking) return {RoomTypeCode::MatchMaking};
  return {RoomTypeCode::Meta};
}

// Answered only once, as clients treat a second answer as an error.
void PlayerSession::EnterRoom(const EnterRoomRequest&) {
  if (std::exchange(_hasEntered, true)) return;
  Send(EnterRoomResponse());
  if (_room != RoomTypeCode::MatchMaking) return;
  if (_server.QueueEntries.TryUse(Origin())) return _server.Queue.Enter(*_profile);
  Warn(LogOf<PlayerSession>(), fmt::format("Too many players from {} enter the queue", Origin()));
  ReturnToMenu();
}

void PlayerSession::LeaveRoom() {
  if (_room == RoomTypeCode::MatchMaking) _server.Queue.Leave(_userId);
  if (MatchHost* match = _server.Matches.FindByPlayer(_userId)) match->OnPlayerAway(_userId);
  _room = RoomTypeCode::Null;
}

bool PlayerSession::IsBetweenMatches() const {
  const bool readsResults = _room == RoomTypeCode::PVP && _server.Matches.FindByPlayer(_userId) == nullptr;
  const bool opensQueue = _room == RoomTypeCode::MatchMaking && !_hasEntered;
  return readsResults || opensQueue || _room == RoomTypeCode::Meta;
}

bool PlayerSession::HasJustPlayed() const { return _server.Clock.Now() - _lastPlayed < 30s; }

void PlayerSession::ReturnToMenu() { JoinRoom(RoomTypeCode::Meta); }

void PlayerSession::CloseAsReplaced() {
  LeaveRoom();
  _userId = 0;
  _waiting.clear();
  _connection.Close();
}

// ---- The menu

void PlayerSession::Rename(const ChangeNameOperationRequest& request) {
  constexpr auto Status = &ChangeNameOperationResponse::Status;
  ChangeProfileAndAnswer(
      [name = TrimName(request.Name)](UserProfileEntry& profile) {
        if (!IsValidName(name)) return With(Status, ChangeNameStatus::InvalidLength);
        profile.Name = name;
        return With(Status, ChangeNameStatus::Success);
      },
      With(Status, ChangeNameStatus::ServerError));
}

void PlayerSession::Equip(const SaveInventorySlotsRequest& request) {
  ChangeAndSendProfile([slots = request.Slots.value_or(InventorySlotEntry())](UserProfileEntry& profile) {
    Economy::Equip(profile, slots);
  });
}

void PlayerSession::Equip(const ChangeBodyOperationRequest& request) {
  constexpr auto IsWorn = &ChangeBodyOperationResponse::Result;
  ChangeProfileAndAnswer(
      [skin = request.BodyId](UserProfileEntry& profile) {
        Economy::Equip(profile, {.Skin = skin});
        return With(IsWorn, profile.InventorySlot->Skin == skin);
      },
      With(IsWorn, false));
}

void PlayerSession::Upgrade(const UpdateInventoryOperationRequest& request) {
  constexpr auto Status = &UpdateInventoryOperationResponse::Status;
  ChangeProfileAndAnswer(
      [item = request.InventoryId](UserProfileEntry& profile) {
        return With(Status, Economy::Upgrade(profile, item));
      },
      With(Status, UpdateInventoryStatus::UnknownError));
}

void PlayerSession::OpenChest(const ChestOpenOperationRequest& request) {
  ChestOpenOperationResponse failure;
  failure.Status = StatusCode::Error;
  failure.Items = Empty;
  ChangeProfileAndAnswer(
      [&economy = _server.Economy, chest = request.ChestId, failure](UserProfileEntry& profile) {
        ChestOpenOperationResponse response;
        response.Items = economy.OpenChest(profile, chest);
        response.Status = StatusCode::Ok;
        return response.Items.empty() ? failure : response;
      },
      failure);
}

void PlayerSession::Buy(const BuyOperationRequest& request) {
  constexpr auto Result = &BuyOperationResponse::BuyResult;
  ChangeProfileAndAnswer([item = request.GoodId](
                             UserProfileEntry& profile) { return With(Result, Economy::Buy(profile, item)); },
                         With(Result, BuyTypeCode::Error));
}

void PlayerSession::SetShownLevel(const UpdateShownLevelRequest& request) {
  constexpr auto Shown = &UpdateShownLevelResponse::ShownLevel;
  ChangeProfileAndAnswer(
      [level = request.ShownLevel](UserProfileEntry& profile) {
        profile.LatestShownLevel = std::clamp(level, 1, profile.Level);
        return With(Shown, profile.LatestShownLevel);
      },
      With(Shown, _profile->LatestShownLevel));
}

void PlayerSession::SendTutorialPlayer(const GetTutorialPlayerC2S&) {
  const InitialSlots& slots = *BaseDataFacade::Instance().InitialInventoryDef->InitialSlots;
  Send(With(&GetTutorialPlayerS2C::Inventory,
            InventorySlotEntry{_profile->InventorySlot->Skin, slots.Backpack, slots.WeaponStandard,
                               slots.WeaponUltimate, slots.Perks}));
}

void PlayerSession::FinishTutorial(const SetTutorialShownRequest& request) {
  const auto finish = [isUnpaid = _tutorial == TutorialState::Unpaid,
                       kelpos = request.KelpoCount](UserProfileEntry& profile) {
    profile.IsTutorialShown = true;
    if (isUnpaid) Economy::RewardTutorial(profile, TutorialLevel, kelpos);
  };
  ChangeProfile(finish, [this](bool isStored) {
    if (isStored) _tutorial = TutorialState::Over;
    SendProfile();
    Send(SetTutorialShownResponse());
  });
}

// ---- Queue and match

// Unknown stickers are dropped here, because the other clients don't check the id.
void PlayerSession::ShowSticker(const ShowStickerRequest& request) {
  const DateTime now = _server.Clock.Now();
  if (!BaseDataFacade::Instance().MatchmakingStickerDefs.Contains(request.StickerId)) return;
  if (!_hasEntered || now - _lastSticker < 3s) return;
  _lastSticker = now;
  _server.Queue.ShowSticker(_userId, request.StickerId);
}

void PlayerSession::LeaveQueue(const ExitMatchMakingRequest&) {
  Send(With(&ExitMatchMakingResponse::Success, _server.Queue.Leave(_userId)));
}

void PlayerSession::ForwardInput(const ReadyMsg& input) {
  if (MatchHost* match = _server.Matches.FindByPlayer(_userId)) {
    _hasPlayed = true;
    _lastPlayed = _server.Clock.Now();
    match->QueueInput(*this, input);
  } else if (!_hasPlayed) {  // after a match, this would close its results
    Send(With(&QuitPvPRoom::Reason, QuitPvPRoomReason::ConnectTimeoutExceeded));
  }
}

// ---- The developers' tools

void PlayerSession::ChooseLevel(const CC_ScheduleSetCurrentLocationC2S& request) {
  _server.Schedule.Choose(request.CurrentLocationId);
  _server.SendToAll(_server.Schedule.Today());
}

void PlayerSession::ResetTutorial(const CC_ResetTutorialC2S&) {
  ChangeProfile([](UserProfileEntry& profile) { profile.IsTutorialShown = false; },
                [this](bool isStored) {
                  if (isStored) _tutorial = TutorialState::Next;
                  SendProfile();
                });
}

void PlayerSession::GiveAllItems(const CC_HandAllInventoryC2S&) {
  ChangeAndSendProfile(&Economy::GiveAllItems);
}

void PlayerSession::GiveBestChest(const CC_HandChestC2S&) { ChangeAndSendProfile(&Economy::GiveBestChest); }

}  // namespace kelpo
