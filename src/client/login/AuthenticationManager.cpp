#include "client/login/AuthenticationManager.h"

#include "foundation/CommandLineUtil.h"
#include "foundation/LogManager.h"

namespace kelpo {

AuthenticationManager::AuthenticationManager(GameServerAPI& api, const IMachine& machine,
                                             ISignInClient& signIn)
    : _api(api),
      _machine(machine),
      _signIn(signIn),
      _token(machine.DeviceId()),
      _deviceId(GetArgFromCommandLine("deviceId").value_or(_token)) {}

bool AuthenticationManager::TryAuthWithStoredToken() {
  if (_token.empty()) return false;
  Trace(LogOf<AuthenticationManager>(), "Auth with stored token");
  _api.Auth(AuthType::Device, _token);
  return true;
}

void AuthenticationManager::Authenticate(AuthType authType) {
  if (authType == AuthType::Device) _api.Auth(AuthType::Device, _deviceId);
  if (authType != AuthType::SocialGoogle) return;
  _signIn.SignIn([this](const ISignInClient::Account& account) { OnSignedIn(account); },
                 [this](const std::string& error) {
                   Error(LogOf<AuthenticationManager>(), "Authentication failed. " + error);
                   AuthFailed.OnNext(error);
                 });
}

void AuthenticationManager::OnSignedIn(const ISignInClient::Account& account) {
  ILogger& log = LogOf<AuthenticationManager>();
  Info(log, "Authentication successful");
  Info(log, "Username: " + account.UserName + "\nUser ID: " + account.UserId);
  if (_machine.Kind() != MachineKind::Android) {
    Warn(log, "Social auth only on Android for now");
    AuthFailed.OnNext("WrongPlatform");
  } else if (account.IdToken.empty()) {
    Error(log, "Id token is null");
    AuthFailed.OnNext("CannotGetToken");
  } else {
    Info(log, "An id token was received");
    _api.Auth(AuthType::SocialGoogle, account.IdToken);
  }
}

}  // namespace kelpo
