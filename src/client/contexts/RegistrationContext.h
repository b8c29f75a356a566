#pragma once

#include <string>

#include "client/contexts/ContextBase.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

enum class RegistrationResultCode { Success, InvalidLength, Duplicate, ServerError };

// Makes a profile for a newcomer.
class RegistrationContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  // Why it didn't work, each time: the same stream for all requests. Success leads to the menu instead.
  Observable<RegistrationResultCode> Register(const std::string& userName);

 private:
  Coroutine Initialize() override;
  void OnDispose() override { _registered.Dispose(); }
  void Take(const CreateProfileResponse& response);

  Subject<RegistrationResultCode> _registered;
};

}  // namespace kelpo
