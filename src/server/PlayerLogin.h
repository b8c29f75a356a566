#pragma once

#include "protocol/ConnectionMessages.h"
#include "protocol/ProfileMessages.h"
#include "server/ProfileStore.h"

namespace kelpo {

class GameServer;
class PlayerSession;

// The login and the registration of a player, and what clients may ask for in any room: the definitions, the
// schedule, and whether the server still answers.
class PlayerLogin {
 public:
  PlayerLogin(GameServer& server, PlayerSession& session) : _server(server), _session(session) {}

  std::int64_t UserId() const { return _userId; }  // 0 before the login
  bool IsModerator() const { return _role == UserRoleCode::Moderator || _role == UserRoleCode::Admin; }
  void LogOut() { _userId = 0; }

  void SendTime();

  // Requests.
  void Identify(const ProtoIdentityDtoC2F&) {}  // unused: all clients are treated alike
  void LogIn(const AuthRequest& request);
  void SendDefinitions(const DefsRequest& request);
  void SendSchedule(const GetScheduleLocationC2S&);
  void Ping(const PingDtoA2A& ping);
  void Register(const CreateProfileRequest& request);

 private:
  void FindAccount();
  void UseAccount(const ProfileStore::Account* account);
  void Welcome();
  void RefuseName();

  GameServer& _server;
  PlayerSession& _session;
  Secret _token;
  std::int64_t _userId = 0;
  UserRoleCode _role{};
};

}  // namespace kelpo
