#pragma once

#include <string>

#include "client/contexts/RegistrationContext.h"
#include "foundation/Rnd.h"
#include "screens/ScreenViewModel.h"

namespace kelpo {

// The player enters a name here: new players their first one, others a different one.
class RegistrationModel final : public ModelBase {
 public:
  explicit RegistrationModel(const ScreenServices& services) : _services(services) {}

  Reactive<std::string> UserName{this, "UserName"};
  Computed<bool> IsClearEnabled{this, "IsClearEnabled", [this] { return !UserName->empty(); }};
  Reactive<RegistrationResultCode> ResultCode{this, "ResultCode"};  // of the last attempt

  void Register();
  void Cancel();  // closes the screen if the player has a name already
  void SetRandomUserName();

 private:
  void OnInitialize() override;
  void OnChangeName(ChangeNameStatus status);

  const ScreenServices& _services;
  Rnd _random;
  bool _isSubscribed = false;  // to the answers of the server; all attempts share one stream of them
};

class RegistrationViewModel final : public ScreenViewModel<RegistrationModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text ErrorMessage{this, "ErrorMessage", [this] { return ErrorOf(Model->ResultCode); }};
  Reactive<bool> IsKeyboardVisible{this, "IsKeyboardVisible"};
  // The lower end of the visible area, as a fraction of the screen: a phone's keyboard covers the rest.
  Computed<Vector2> VisibleAreaAnchor{
      this, "VisibleAreaAnchor",
      [this] { return Vector2{0, IsKeyboardVisible && HasScreenKeyboard() ? 0.5f : 0}; }};

  Command OkClickHandler{this, "OkClickHandler", [this] { Model->Register(); }};
  Command ClearClickHandler{this, "ClearClickHandler", [this] { Model->UserName = ""; }};
  Command CancelHandler{this, "CancelHandler", [this] { Model->Cancel(); }};
  Command RandomClickHandler{this, "RandomClickHandler", [this] { Model->SetRandomUserName(); }};

 private:
  void OnInitialize() override { IsKeyboardVisible = true; }
  bool HasScreenKeyboard() const;
  std::string ErrorOf(RegistrationResultCode result) const;
};

}  // namespace kelpo
