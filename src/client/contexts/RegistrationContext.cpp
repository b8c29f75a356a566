#include "client/contexts/RegistrationContext.h"

#include "client/login/GameController.h"

namespace kelpo {

Coroutine RegistrationContext::Initialize() {
  Api.HandleMessage(this, &RegistrationContext::OnProfileCreated);
  co_return;
}

Observable<RegistrationResultCode> RegistrationContext::Register(const std::string& userName) {
  Client.User.Name = userName;
  Api.CreateProfile(userName);
  return _registered;
}

void RegistrationContext::OnProfileCreated(const CreateProfileResponse& response) {
  switch (response.Status) {
    case CreateProfileStatus::Success:
      return Client.Rooms.RoomJoin(RoomTypeCode::Meta);
    case CreateProfileStatus::InvalidLength:
      return _registered.OnNext(RegistrationResultCode::InvalidLength);
    case CreateProfileStatus::Duplicate:
      return _registered.OnNext(RegistrationResultCode::Duplicate);
    case CreateProfileStatus::ServerError:
      return _registered.OnNext(RegistrationResultCode::ServerError);
  }
}

}  // namespace kelpo
