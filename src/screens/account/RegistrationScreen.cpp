#include "screens/account/RegistrationScreen.h"

#include "client/ClientGameEvents.h"
#include "client/contexts/EditProfileContext.h"
#include "client/contexts/UserProfileContext.h"
#include "client/rooms/RoomController.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/UserNameParts.h"
#include "engine/device/Machine.h"
#include "foundation/TextFormat.h"
#include "protocol/UserProfileName.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

// New players have no profile yet, and so no name.
void RegistrationModel::OnInitialize() {
  const BaseRoom& room = *Checked(_services.Rooms.Room());
  UserName =
      room.Type() == RoomTypeCode::Registration ? "" : room.RequestContext<UserProfileContext>()->Name();
  ResultCode = RegistrationResultCode::Success;
  _isSubscribed = false;
  // The last error disappears when the name is changed.
  When(UserName)
      .Subscribe([this](const auto&) { ResultCode = RegistrationResultCode::Success; })
      .AddTo(Alive);
}

void RegistrationModel::Register() {
  if (!UserProfileName::IsNameValid(UserName())) {
    ResultCode = RegistrationResultCode::InvalidLength;
    return;
  }
  const BaseRoom& room = *Checked(_services.Rooms.Room());
  const bool isFirst = !std::exchange(_isSubscribed, true);
  if (room.Type() == RoomTypeCode::Registration) {
    const auto results = room.RequestContext<RegistrationContext>()->Register(UserName);
    if (isFirst)
      results.Subscribe([this](RegistrationResultCode result) { ResultCode = result; }).AddTo(Alive);
  } else {
    const auto results = room.RequestContext<EditProfileContext>()->SetName(UserName);
    if (isFirst) results.Subscribe([this](ChangeNameStatus status) { OnChangeName(status); }).AddTo(Alive);
  }
}

void RegistrationModel::Cancel() {
  if (Checked(_services.Rooms.Room())->Type() != RoomTypeCode::Registration) Dispose();
}

void RegistrationModel::OnChangeName(ChangeNameStatus status) {
  if (status == ChangeNameStatus::Success) {
    ResultCode = RegistrationResultCode::Success;
    _services.Events.Publish<GameEventProfileNameIsChanged>();
    Dispose();
  } else {
    ResultCode = status == ChangeNameStatus::InvalidLength ? RegistrationResultCode::InvalidLength
                                                           : RegistrationResultCode::ServerError;
  }
}

void RegistrationModel::SetRandomUserName() {
  const auto& parts = *BaseDataFacade::Instance().UserNameParts;
  const std::string first = _random.GetAny(parts.FirstNames);
  const std::string last = _random.GetAny(parts.LastNames);
  UserName = first + " " + last;
}

bool RegistrationViewModel::HasScreenKeyboard() const { return IsPhone(Services.Machine.Kind()); }

std::string RegistrationViewModel::ErrorOf(RegistrationResultCode result) const {
  switch (result) {
    case RegistrationResultCode::InvalidLength:
      return FormatText(Localize("USER_NAME_LENGTH_ERROR"),
                        {int(UserProfileName::NameMinimumLength), int(UserProfileName::NameMaximumLength)});
    case RegistrationResultCode::Duplicate:
      return Localize("NAME_ALREADY_TAKEN");
    case RegistrationResultCode::ServerError:
      return Localize("ERROR_OCCURED_TRY_AGAIN");
    default:
      return "";
  }
}

}  // namespace kelpo
