#include "server/PlayerLogin.h"

#include <fmt/format.h>

#include "definitions/BaseDataFacade.h"
#include "definitions/Configuration.h"
#include "foundation/LogManager.h"
#include "server/GameServer.h"
#include "server/PlayerName.h"

namespace kelpo {

void PlayerLogin::LogIn(const AuthRequest& request) {
  if (_userId != 0) return;
  // Only logins by device are supported: this server can't verify accounts of other services.
  if (request.AuthType != AuthType::Device || request.Token.empty()) {
    return _session.Send(
        With(&AuthResponse::Code, StatusCode::Error, &AuthResponse::Status, LoginResultTypeCode::NoService));
  }
  _token = request.Token;
  FindAccount();
}

void PlayerLogin::FindAccount() {
  _server.Store.Find(
      _token, _session.Await([this](ProfileStore::Outcome outcome, const ProfileStore::Account* account) {
        if (outcome == ProfileStore::Outcome::Failed) throw std::runtime_error("Can't read the account.");
        UseAccount(account);
      }));
}

// Logs in a player, who has no account before the registration.
void PlayerLogin::UseAccount(const ProfileStore::Account* account) {
  // The account is outdated if an earlier connection has just changed it.
  if (account && _server.CloseEarlierConnection(account->Profile.Id)) return FindAccount();
  _role = account ? account->Role : _server.RoleOfNewPlayers();
  if (account) _session.SetProfile(account->Profile);
  _userId = account ? account->Profile.Id : _server.NewUserId();
  _server.OnLoggedIn(_session);
  if (!account) return Welcome();

  // Players who lost the connection in the tutorial see it again, but only once: it could fail each time.
  const bool hasSeenTutorial = account->Profile.IsTutorialShown;
  const auto update = [now = _server.WallClock.Now()](UserProfileEntry& profile) {
    const bool hadRemovedItems = Economy::ReplaceRemovedItems(profile);
    const bool hasNewSkins = Economy::GiveNewInitialSkins(profile);
    const bool hasExpired = Economy::Expire(profile, now);
    return !std::exchange(profile.IsTutorialShown, true) || hadRemovedItems || hasNewSkins || hasExpired;
  };
  if (UserProfileEntry profile = account->Profile; !update(profile)) return Welcome();
  _session.ChangeProfile(update, [this, hasSeenTutorial](bool isStored) {
    if (!hasSeenTutorial) _session.Room.Tutorial = isStored ? TutorialState::Next : TutorialState::Unpaid;
    Welcome();
  });
}

void PlayerLogin::Welcome() {
  AuthResponse response;
  response.Code = StatusCode::Ok;
  response.UserId = _userId;
  response.UserRole = _role;
  _session.Send(std::move(response));
  SendTime();
  _session.Send(_server.Schedule.Today());
}

void PlayerLogin::SendTime() { _session.Send(With(&ServerTimeS2C::ServerDatetime, _server.WallClock.Now())); }

void PlayerLogin::SendDefinitions(const DefsRequest& request) {
  const GameVersion& own = GlobalConfiguration::GameVersion;
  const GameVersion theirs = request.Version.value_or(GameVersion());
  if (!own.SerializerHash.empty() && !theirs.SerializerHash.empty() &&
      own.SerializerHash != theirs.SerializerHash) {
    return _session.Send(With(&WrongVersionResponse::Version, own));
  }
  _session.Send(With(&DefsResponse::Defs, BaseDataFacade::Instance().ToCache()));
}

void PlayerLogin::SendSchedule(const GetScheduleLocationC2S&) { _session.Send(_server.Schedule.Today()); }

void PlayerLogin::Ping(const PingDtoA2A& ping) { _session.Send(PingDtoA2A(ping)); }

void PlayerLogin::Register(const CreateProfileRequest& request) {
  const auto answer = [this](CreateProfileStatus status) {
    _session.Send(With(&CreateProfileResponse::Status, status));
  };
  if (_session.Profile() != nullptr) return answer(CreateProfileStatus::ServerError);
  const String name = TrimName(request.UserName);
  if (!IsValidName(name)) return answer(CreateProfileStatus::InvalidLength);
  if (!_server.Registrations.TryUse(_session.Origin())) {
    Warn(LogOf<PlayerSession>(), fmt::format("Too many registrations from {}", _session.Origin()));
    return answer(CreateProfileStatus::ServerError);
  }
  _server.Store.Register(
      _token, {_role, Economy::NewProfile(_userId, name, _server.WallClock.Now())},
      _session.Await([this, answer](ProfileStore::Outcome outcome, const ProfileStore::Account* account) {
        if (outcome == ProfileStore::Outcome::NameTaken) return RefuseName();
        if (outcome == ProfileStore::Outcome::Failed) return answer(CreateProfileStatus::ServerError);
        _session.SetProfile(account->Profile);
        _session.Room.Tutorial = TutorialState::Next;
        Info(LogOf<PlayerSession>(),
             fmt::format("Player {} registered as {}", _userId, account->Profile.Name));
        answer(CreateProfileStatus::Success);
      }));
}

// The registration of a lost connection can arrive after the next login. Then the player has an account, and
// every name would be refused; but the client still uses another id, so it must log in again.
void PlayerLogin::RefuseName() {
  _server.Store.Find(_token,
                     _session.Await([this](ProfileStore::Outcome, const ProfileStore::Account* account) {
                       if (account != nullptr) throw std::runtime_error("registered on another connection");
                       _session.Send(With(&CreateProfileResponse::Status, CreateProfileStatus::Duplicate));
                     }));
}

}  // namespace kelpo
