#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>

#include "server/Connection.h"
#include "server/MenuRequests.h"
#include "server/PlayerLogin.h"
#include "server/PlayerRoom.h"
#include "server/ProfileStore.h"

namespace kelpo {

class GameServer;

// A connected player. Passes each request to the part that answers it: PlayerLogin, PlayerRoom or
// MenuRequests. A change of the profile is stored before the request is answered; the client's next requests
// wait until then. The whole profile is sent before the answer, so that a screen that closes on the answer
// finds the new values.
class PlayerSession {
 public:
  PlayerSession(GameServer& server, Connection connection);

  void Receive(std::span<const std::byte> bytes);
  void Update(TimeSpan passed);     // throws if the client was silent for too long; removes expired resources
  void OnTimeSet(TimeSpan change);  // of the system
  void CloseAsReplaced();           // closes this connection: the same player has logged in on a new one

  PlayerRoom Room;

  std::string ToString() const;  // for the log
  bool IsLoggedIn() const { return UserId() != 0; }
  std::int64_t UserId() const { return _login.UserId(); }
  bool IsModerator() const { return _login.IsModerator(); }
  const std::string& Origin() const { return _connection.Origin(); }
  const UserProfileEntry* Profile() const { return _profile ? &*_profile : nullptr; }

  void Send(PlayerMessage& message) { _connection.Send(message); }
  void Send(PlayerMessage&& message) { _connection.Send(message); }
  void SendProfile();

  // Changes and stores the profile, and then calls `done`. If it can't be stored, the old one stays.
  void ChangeProfile(ProfileStore::Change change, std::function<void(bool isStored)> done);
  void ChangeAndSendProfile(ProfileStore::Change change);
  // Changes, stores and sends the profile, and then sends the answer: what `change` has returned, or
  // `failure` if the profile can't be stored.
  template <typename TChange, typename TAnswer>
  void ChangeProfileAndAnswer(TChange change, TAnswer failure);
  void SetProfile(const UserProfileEntry& stored) { _profile = stored; }

  // Makes a callback for the store. Further messages wait until it has run; if the session ends before, it
  // doesn't run.
  ProfileStore::Callback Await(ProfileStore::Callback answer);
  bool IsWaiting() const { return _isWaiting; }  // for the store

 private:
  struct Request;
  static const Request* Find(PlayerMessage::Type type);
  bool MayOvertake(const PlayerMessage& message) const;
  void Handle(const PlayerMessage& message);
  void HandlePostponed();
  void RemoveExpiredResources();

  GameServer& _server;
  Connection _connection;
  PlayerLogin _login;
  MenuRequests _menu;
  std::optional<UserProfileEntry> _profile;  // none before the registration

  bool _isWaiting = false;                                // for the store
  std::deque<std::unique_ptr<PlayerMessage>> _postponed;  // messages that have arrived in the meantime
  std::size_t _postponedBytes = 0;
  TimeSpan _silentFor{};
  TimeSpan _sinceExpiryCheck{};
};

template <typename TChange, typename TAnswer>
void PlayerSession::ChangeProfileAndAnswer(TChange change, TAnswer failure) {
  const auto success = std::make_shared<TAnswer>();
  ChangeProfile([change, success](UserProfileEntry& profile) { *success = change(profile); },
                [this, success, failure](bool isStored) {
                  SendProfile();
                  Send(TAnswer(isStored ? *success : failure));
                });
}

}  // namespace kelpo
