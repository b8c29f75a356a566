#pragma once

#include <string>

#include "client/link/GameServerAPI.h"
#include "engine/machine/Machine.h"
#include "engine/machine/OutsideServices.h"
#include "reactive/Subject.h"

namespace kelpo {

// Logs the player in: by his device, or by the account that he has on it. Neither is ever written to the log.
class AuthenticationManager {
 public:
  AuthenticationManager(GameServerAPI& api, const IMachine& machine, ISignInClient& signIn);

  // Why the sign-in with an account failed.
  Subject<std::string> AuthFailed;

  // By the device, as every start does it; false when the device has no id.
  bool TryAuthWithStoredToken();

  // As somebody wishes: Device, where the argument "deviceId" on the command line may name another one, or
  // SocialGoogle. Others do nothing.
  void Authenticate(AuthType authType);

 private:
  void TakeAccount(const ISignInClient::Account& account);

  GameServerAPI& _api;
  const IMachine& _machine;
  ISignInClient& _signIn;
  const Secret _token;
  const Secret _deviceId;
};

}  // namespace kelpo
