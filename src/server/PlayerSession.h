#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "protocol/ConnectionMessages.h"
#include "protocol/MatchMessages.h"
#include "protocol/ProfileMessages.h"
#include "server/Connection.h"
#include "server/ProfileStore.h"

namespace kelpo {

class GameServer;

// A connected player: the account, the current room, and the requests that are allowed there. A change of the
// profile is stored before the request is answered; the client's next requests wait until then. The whole
// profile is sent before the answer, so that a screen that closes on the answer finds the new values.
class PlayerSession {
 public:
  PlayerSession(GameServer& server, Connection connection);

  void Receive(std::span<const std::byte> bytes);
  void Update(TimeSpan passed);     // throws if the client was silent for too long; removes expired resources
  void OnTimeSet(TimeSpan change);  // of the system
  void Send(PlayerMessage& message) { _connection.Send(message); }
  void Send(PlayerMessage&& message) { _connection.Send(message); }
  void CloseAsReplaced();  // closes this connection: the same player has logged in on a new one
  void LeaveRoom();
  void ReturnToMenu();

  std::string ToString() const;  // for the log
  bool IsLoggedIn() const { return _userId != 0; }
  std::int64_t UserId() const { return _userId; }
  bool IsModerator() const { return _role == UserRoleCode::Moderator || _role == UserRoleCode::Admin; }
  RoomTypeCode Room() const { return _room; }
  // Returns true for players who read the results of a match, are in the menu, or are just opening the queue.
  bool IsBetweenMatches() const;
  bool HasJustPlayed() const;  // within the last half minute
  const std::vector<std::int64_t>& PlayersOfLastMatch() const { return _playersOfLastMatch; }
  const std::string& Origin() const { return _connection.Origin(); }
  const UserProfileEntry* Profile() const { return _profile ? &*_profile : nullptr; }

  bool IsWaiting() const { return _isWaiting; }  // for the store

  void SendProfile();
  // Changes and stores the profile, and then calls `done`. If it can't be stored, the old one stays.
  void ChangeProfile(ProfileStore::Change change, std::function<void(bool isStored)> done);
  void ChangeAndSendProfile(ProfileStore::Change change);
  void SetProfile(const UserProfileEntry& stored) { _profile = stored; }

 private:
  struct Request;
  static const Request* Find(PlayerMessage::Type type);
  bool MayOvertake(const PlayerMessage& message) const;
  void Handle(const PlayerMessage& message);
  void HandleWaiting();
  void RemoveExpiredResources();
  ProfileStore::Callback Await(ProfileStore::Callback answer);
  template <typename TChange, typename TAnswer>
  void ChangeProfileAndAnswer(TChange change, TAnswer failure);

  // Before the menu.
  void Ignore(const ProtoIdentityDtoC2F&) {}
  void LogIn(const AuthRequest& request);
  void FindAccount();
  void LogIn(const ProfileStore::Account* account);
  void Welcome();
  void SendTime();
  void SendDefinitions(const DefsRequest& request);
  void Ping(const PingDtoA2A& ping);
  void SendSchedule(const GetScheduleLocationC2S&);
  void Register(const CreateProfileRequest& request);
  void RefuseName();

  // Rooms.
  void JoinRoom(const JoinRoomRequest& request);
  void JoinRoom(RoomTypeCode wanted);
  void EnterRoom(const EnterRoomRequest&);
  JoinRoomDescriptor ChooseRoom(RoomTypeCode wanted);

  // The menu.
  void GetProfile(const GetProfileRequest&) { SendProfile(); }
  void Rename(const ChangeNameOperationRequest& request);
  void Equip(const SaveInventorySlotsRequest& request);
  void Equip(const ChangeBodyOperationRequest& request);
  void Upgrade(const UpdateInventoryOperationRequest& request);
  void OpenChest(const ChestOpenOperationRequest& request);
  void Buy(const BuyOperationRequest& request);
  void SetShownLevel(const UpdateShownLevelRequest& request);
  void SendTutorialPlayer(const GetTutorialPlayerC2S&);
  void FinishTutorial(const SetTutorialShownRequest& request);

  // Queue and match.
  void ShowSticker(const ShowStickerRequest& request);
  void LeaveQueue(const ExitMatchMakingRequest&);
  void ForwardInput(const ReadyMsg& input);

  // The developers' tools.
  void ChooseLevel(const CC_ScheduleSetCurrentLocationC2S& request);
  void ResetTutorial(const CC_ResetTutorialC2S&);
  void GiveAllItems(const CC_HandAllInventoryC2S&);
  void GiveBestChest(const CC_HandChestC2S&);

  GameServer& _server;
  Connection _connection;
  bool _isWaiting = false;                              // for the store
  std::deque<std::unique_ptr<PlayerMessage>> _waiting;  // messages that have arrived in the meantime
  std::size_t _waitingBytes = 0;
  TimeSpan _silentFor{};
  TimeSpan _sinceExpiryCheck{};

  Secret _token;
  std::int64_t _userId = 0;  // 0 before the login
  UserRoleCode _role{};
  std::optional<UserProfileEntry> _profile;  // none before the registration

  RoomTypeCode _room = RoomTypeCode::Null;
  bool _hasEntered = false;
  bool _hasPlayed = false;
  DateTime _lastPlayed;
  std::vector<std::int64_t> _playersOfLastMatch;  // or of the running one
  // Next: the next room is the tutorial. Unpaid: it was shown, but the player hasn't received its kelpos. The
  // profile's IsTutorialShown only says whether the next login begins with it.
  enum class TutorialState { Next, Unpaid, Over } _tutorial = TutorialState::Over;
  DateTime _lastSticker;
};

}  // namespace kelpo
