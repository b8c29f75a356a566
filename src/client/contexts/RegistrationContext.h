#pragma once

#include <string>

#include "client/contexts/ContextBase.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

enum class RegistrationResultCode { Success, InvalidLength, Duplicate, ServerError };

// Creates the profile of a new player.
class RegistrationContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  // Returns the same stream each time. It emits only failures; a success leads to the menu.
  Observable<RegistrationResultCode> Register(const std::string& userName);

 private:
  Coroutine Initialize() override;
  void OnDispose() override { _registered.Dispose(); }
  void OnProfileCreated(const CreateProfileResponse& response);

  Subject<RegistrationResultCode> _registered;
};

}  // namespace kelpo
