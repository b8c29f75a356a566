#pragma once

#include <string>

#include "client/contexts/RegistrationContext.h"
#include "foundation/Rnd.h"
#include "screens/ScreenViewModel.h"

namespace kelpo {

// Where the player says how he is called: newcomers for the first time, others to change it.
class RegistrationModel final : public ModelBase {
 public:
  explicit RegistrationModel(const ScreenServices& services) : _services(services) {}

  Reactive<std::string> UserName{this, "UserName"};
  Computed<bool> IsClearEnabled{this, "IsClearEnabled", [this] { return !UserName->empty(); }};
  Reactive<RegistrationResultCode> ResultCode{this, "ResultCode"};  // of the last attempt

  void Register();
  void SetRandomUserName();

 private:
  void OnInitialize() override;
  void OnChangeName(ChangeNameStatus status);

  const ScreenServices& _services;
  Rnd _random;
  bool _isAsking = false;  // all answers come by one stream
};

class RegistrationViewModel final : public ScreenViewModel<RegistrationModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text ErrorMessage{this, "ErrorMessage", [this] { return ErrorOf(Model->ResultCode); }};
  Reactive<bool> IsKeyboardVisible{this, "IsKeyboardVisible"};
  // From where on up the screen is seen while the keyboard of a phone covers the rest.
  Computed<Vector2> VisibleAreaAnchor{
      this, "VisibleAreaAnchor",
      [this] { return Vector2{0, IsKeyboardVisible && HasScreenKeyboard() ? 0.5f : 0}; }};

  Command OkClickHandler{this, "OkClickHandler", [this] { Model->Register(); }};
  Command ClearClickHandler{this, "ClearClickHandler", [this] { Model->UserName = ""; }};
  Command RandomClickHandler{this, "RandomClickHandler", [this] { Model->SetRandomUserName(); }};

 private:
  void OnInitialize() override { IsKeyboardVisible = true; }
  bool HasScreenKeyboard() const;
  std::string ErrorOf(RegistrationResultCode result) const;
};

}  // namespace kelpo
