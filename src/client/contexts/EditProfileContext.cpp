#include "client/contexts/EditProfileContext.h"

#include "client/link/GameServerAPI.h"

namespace kelpo {

Coroutine EditProfileContext::Initialize() {
  Api.HandleMessage(this, &EditProfileContext::OnNameChanged);
  co_return;
}

Observable<ChangeNameStatus> EditProfileContext::SetName(const std::string& userName) {
  Api.ChangeName(userName);
  return _renamed;
}

}  // namespace kelpo
