#include "server/PlayerSession.h"

#include <fmt/format.h>

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/Configuration.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/MatchmakingStickerDef.h"
#include "foundation/LogManager.h"
#include "foundation/Utf8.h"
#include "protocol/UserProfileName.h"
#include "server/GameServer.h"

namespace kelpo {
namespace {

constexpr int TutorialLevel = 7;
constexpr int ExpensiveRequestCost = 10;  // messages, towards the rate limit

constexpr unsigned In(RoomTypeCode room) { return 1u << static_cast<int>(room); }
constexpr unsigned Registration = In(RoomTypeCode::Registration), Menu = In(RoomTypeCode::Meta),
                   Queue = In(RoomTypeCode::MatchMaking), Pvp = In(RoomTypeCode::PVP),
                   Tutorial = In(RoomTypeCode::Tutorial), Anywhere = ~0u;

// Makes an answer and sets one of its members.
template <typename TMessage, typename T>
TMessage With(T TMessage::* member, std::type_identity_t<T> value) {
  TMessage message;
  message.*member = std::move(value);
  return message;
}

// Invisible characters aren't allowed in names: two players could look the same, or a name could look empty.
bool IsInvisible(char32_t c) {
  constexpr std::pair<char32_t, char32_t> Invisible[] = {
      {0, 0x1F},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x115F, 0x1160},
      {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800},
      {0x3164, 0x3164}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFFD, 0xFFFD}};
  return std::ranges::any_of(Invisible,
                             [c](const auto& part) { return part.first <= c && c <= part.second; });
}

bool IsValidName(const String& name) {
  return UserProfileName::IsNameValid(name) && std::ranges::none_of(ToCharacters(name), IsInvisible);
}

// Keyboards of phones add a blank after each word; Japanese ones add a wide blank.
String Trim(const String& name) {
  constexpr std::u32string_view Blanks = U" \u3000";
  const std::u32string all = ToCharacters(name);
  const std::size_t first = all.find_first_not_of(Blanks);
  if (first == all.npos) return "";
  return ToUtf8(std::u32string_view(all).substr(first, all.find_last_not_of(Blanks) + 1 - first));
}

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

void PlayerSession::Receive(std::span<const std::byte> bytes) {
  for (const auto& message : _connection.Read(bytes)) Handle(*message);
  if (IsLoggedIn()) _silentFor = {};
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
  if (_silentFor > 10s && !IsLoggedIn()) throw BadClient("no login within 10 seconds");
  // Clients wait for the server as long. So the match simply goes on after a short failure of the network.
  if (_silentFor > 20s && _room == RoomTypeCode::PVP)
    throw BadClient("no message for 20 seconds during a match");
  _sinceExpiryCheck += passed;
  if (_profile && _sinceExpiryCheck >= 1s) {
    _sinceExpiryCheck = {};
    UserProfileEntry profile = *_profile;
    if (Economy::Expire(profile, _server.Clock.Now()) && ChangeProfile(std::move(profile))) SendProfile();
  }
}

bool PlayerSession::ChangeProfile(UserProfileEntry profile) {
  try {
    if (!_server.Store.Save(profile)) return false;
  } catch (const std::exception& error) {
    Error(LogOf<PlayerSession>(), fmt::format("Can't save the profile of player {}.", _userId), error);
    return false;
  }
  _profile = std::move(profile);
  return true;
}

void PlayerSession::SendProfile() {
  if (_profile) Send(With(&GetProfileResponse::Diff, *_profile));
}

// ---- Before the menu

void PlayerSession::LogIn(const AuthRequest& request) {
  if (IsLoggedIn()) return;
  AuthResponse response;
  // Only logins by device are supported: this server can't verify accounts of other services.
  if (request.AuthType != AuthType::Device || request.Token.empty()) {
    response.Code = StatusCode::Error;
    response.Status = LoginResultTypeCode::NoService;
    return Send(std::move(response));
  }
  _token = request.Token;
  _role = _server.RoleOfNewPlayers();
  if (auto account = _server.Store.Find(_token)) {
    _role = account->Role;
    _profile = std::move(account->Profile);
  }
  _userId = _profile ? _profile->Id : _server.NewUserId();
  if (_profile) {
    UserProfileEntry profile = *_profile;
    if (Economy::ReplaceRemovedItems(profile)) ChangeProfile(std::move(profile));
    // Players who lost the connection in the tutorial see it again, but only once: it could fail each time.
    _mustSeeTutorial = _isTutorialUnpaid = MarkTutorialAsShown();
  }
  _server.OnLoggedIn(*this);
  Info(LogOf<PlayerSession>(), fmt::format("Player {} logged in from {}", _userId, Origin()));

  response.Code = StatusCode::Ok;
  response.UserId = _userId;
  response.UserRole = _role;
  Send(std::move(response));
  Send(With(&ServerTimeS2C::ServerDatetime, _server.Clock.Now()));
  Send(_server.Schedule.Today());
}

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
  const auto answer = [&](CreateProfileStatus status) { Send(With(&CreateProfileResponse::Status, status)); };
  if (_profile) return answer(CreateProfileStatus::ServerError);
  const String name = Trim(request.UserName);
  if (!IsValidName(name)) return answer(CreateProfileStatus::InvalidLength);
  if (!_server.Registrations.TryUse(Origin())) {
    Warn(LogOf<PlayerSession>(), fmt::format("Too many registrations from {}", Origin()));
    return answer(CreateProfileStatus::ServerError);
  }
  UserProfileEntry profile = Economy::NewProfile(_userId, name, _server.Clock.Now());
  try {
    if (!_server.Store.Register(_token, _role, profile)) return answer(CreateProfileStatus::Duplicate);
  } catch (const std::exception& error) {
    Error(LogOf<PlayerSession>(), "Can't save a new profile.", error);
    return answer(CreateProfileStatus::ServerError);
  }
  _profile = std::move(profile);
  _mustSeeTutorial = true;
  answer(CreateProfileStatus::Success);
}

// ---- Rooms

void PlayerSession::JoinRoom(const JoinRoomRequest& request) {
  if (_room == RoomTypeCode::Tutorial) MarkTutorialAsShown();  // the player has finished or skipped it
  LeaveRoom();
  const bool givesUp =
      request.RequestedRoomType != RoomTypeCode::Null && request.RequestedRoomType != RoomTypeCode::PVP;
  if (MatchHost* match = _server.Matches.FindByPlayer(_userId); givesUp && match != nullptr)
    match->GiveUp(_userId);
  const JoinRoomDescriptor room = ChooseRoom(request.RequestedRoomType);
  _room = room.RoomCode;
  _hasEntered = _hasPlayed = false;
  Send(With(&JoinRoomResponse::Descriptor, room));
}

JoinRoomDescriptor PlayerSession::ChooseRoom(RoomTypeCode wanted) {
  if (!_profile) return {RoomTypeCode::Registration};
  if (wanted == RoomTypeCode::Null || wanted == RoomTypeCode::PVP) {
    if (const MatchHost* match = _server.Matches.FindByPlayer(_userId))
      return {RoomTypeCode::PVP, match->Level()};
  }
  if (std::exchange(_mustSeeTutorial, false) || wanted == RoomTypeCode::Tutorial)
    return {RoomTypeCode::Tutorial, TutorialLevel};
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

void PlayerSession::ReturnToMenu() {
  JoinRoom(With(&JoinRoomRequest::RequestedRoomType, RoomTypeCode::Meta));
}

void PlayerSession::CloseAsReplaced() {
  LeaveRoom();
  _userId = 0;
  _connection.Close();
}

// ---- The menu

void PlayerSession::Rename(const ChangeNameOperationRequest& request) {
  ChangeNameStatus status = ChangeNameStatus::InvalidLength;
  if (const String name = Trim(request.Name); IsValidName(name)) {
    UserProfileEntry profile = *_profile;
    profile.Name = name;
    status = ChangeProfile(std::move(profile)) ? ChangeNameStatus::Success : ChangeNameStatus::ServerError;
  }
  SendProfile();
  Send(With(&ChangeNameOperationResponse::Status, status));
}

void PlayerSession::Equip(const SaveInventorySlotsRequest& request) {
  UserProfileEntry profile = *_profile;
  Economy::Equip(profile, request.Slots.value_or(InventorySlotEntry()));
  ChangeProfile(std::move(profile));
  SendProfile();
}

void PlayerSession::Equip(const ChangeBodyOperationRequest& request) {
  UserProfileEntry profile = *_profile;
  Economy::Equip(profile, {.Skin = request.BodyId});
  const bool isWorn = profile.InventorySlot->Skin == request.BodyId && ChangeProfile(std::move(profile));
  SendProfile();
  Send(With(&ChangeBodyOperationResponse::Result, isWorn));
}

void PlayerSession::Upgrade(const UpdateInventoryOperationRequest& request) {
  UserProfileEntry profile = *_profile;
  UpdateInventoryStatus status = Economy::Upgrade(profile, request.InventoryId);
  if (status == UpdateInventoryStatus::Success && !ChangeProfile(std::move(profile)))
    status = UpdateInventoryStatus::UnknownError;
  SendProfile();
  Send(With(&UpdateInventoryOperationResponse::Status, status));
}

void PlayerSession::OpenChest(const ChestOpenOperationRequest& request) {
  UserProfileEntry profile = *_profile;
  ChestOpenOperationResponse response;
  response.Items = _server.Economy.OpenChest(profile, request.ChestId);
  response.Status =
      !response.Items.empty() && ChangeProfile(std::move(profile)) ? StatusCode::Ok : StatusCode::Error;
  if (response.Status == StatusCode::Error) response.Items = Empty;
  SendProfile();
  Send(std::move(response));
}

void PlayerSession::Buy(const BuyOperationRequest& request) {
  UserProfileEntry profile = *_profile;
  BuyTypeCode result = Economy::Buy(profile, request.GoodId);
  if (result == BuyTypeCode::Success && !ChangeProfile(std::move(profile))) result = BuyTypeCode::Error;
  SendProfile();
  Send(With(&BuyOperationResponse::BuyResult, result));
}

void PlayerSession::SetShownLevel(const UpdateShownLevelRequest& request) {
  UserProfileEntry profile = *_profile;
  profile.LatestShownLevel = std::clamp(request.ShownLevel, 1, profile.Level);
  ChangeProfile(std::move(profile));
  SendProfile();
  Send(With(&UpdateShownLevelResponse::ShownLevel, _profile->LatestShownLevel));
}

void PlayerSession::SendTutorialPlayer(const GetTutorialPlayerC2S&) {
  const InitialSlots& slots = *BaseDataFacade::Instance().InitialInventoryDef->InitialSlots;
  Send(With(&GetTutorialPlayerS2C::Inventory,
            InventorySlotEntry{_profile->InventorySlot->Skin, slots.Backpack, slots.WeaponStandard,
                               slots.WeaponUltimate, slots.Perks}));
}

bool PlayerSession::MarkTutorialAsShown() {
  UserProfileEntry profile = *_profile;
  return !std::exchange(profile.IsTutorialShown, true) && ChangeProfile(std::move(profile));
}

void PlayerSession::FinishTutorial(const SetTutorialShownRequest& request) {
  UserProfileEntry profile = *_profile;
  if (std::exchange(_isTutorialUnpaid, false)) profile.IsTutorialShown = false;
  Economy::FinishTutorial(profile, TutorialLevel, request.KelpoCount);
  ChangeProfile(std::move(profile));
  SendProfile();
  Send(SetTutorialShownResponse());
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
  UserProfileEntry profile = *_profile;
  profile.IsTutorialShown = false;
  _mustSeeTutorial = ChangeProfile(std::move(profile));
  SendProfile();
}

void PlayerSession::GiveAllItems(const CC_HandAllInventoryC2S&) {
  UserProfileEntry profile = *_profile;
  Economy::GiveAllItems(profile);
  ChangeProfile(std::move(profile));
  SendProfile();
}

void PlayerSession::GiveBestChest(const CC_HandChestC2S&) {
  UserProfileEntry profile = *_profile;
  Economy::GiveBestChest(profile);
  ChangeProfile(std::move(profile));
  SendProfile();
}

}  // namespace kelpo
