#pragma once

#include <string>

#include "client/link/GameServerAPI.h"
#include "engine/device/ExternalServices.h"
#include "engine/device/Machine.h"
#include "reactive/Subject.h"

namespace kelpo {

// Logs the player in, by the device's id or by an account on the device. Neither the id nor the account's
// token is ever written to the log.
class AuthenticationManager {
 public:
  AuthenticationManager(GameServerAPI& api, const IMachine& machine, ISignInClient& signIn);

  // Emits the reason when the sign-in with an account fails.
  Subject<std::string> AuthFailed;

  // Logs in by the device's id, as at every start. Returns false if the device has none.
  bool TryAuthWithStoredToken();

  // Logs in by Device (the command-line argument "deviceId" can replace the id) or by SocialGoogle. Does
  // nothing for other types.
  void Authenticate(AuthType authType);

 private:
  void OnSignedIn(const ISignInClient::Account& account);

  GameServerAPI& _api;
  const IMachine& _machine;
  ISignInClient& _signIn;
  const Secret _token;
  const Secret _deviceId;
};

}  // namespace kelpo
