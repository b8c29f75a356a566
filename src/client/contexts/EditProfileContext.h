#pragma once

#include <string>

#include "client/contexts/ContextBase.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

// Changes the player's name.
class EditProfileContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  // Returns the same stream each time. It emits the answers to all requests, in their order.
  Observable<ChangeNameStatus> SetName(const std::string& userName);

 private:
  Coroutine Initialize() override;
  void OnDispose() override { _renamed.Dispose(); }
  void OnNameChanged(const ChangeNameOperationResponse& response) { _renamed.OnNext(response.Status); }

  Subject<ChangeNameStatus> _renamed;
};

}  // namespace kelpo
