#pragma once

#include <optional>
#include <string>

#include "engine/device/Settings.h"
#include "protocol/ConnectionMessages.h"

namespace kelpo {

// The player's stored settings: the last login, and whether sounds are on.
class PlayerPrefsLoader {
 public:
  // The login token is a secret, so it is kept in `credentials`, which the device protects.
  PlayerPrefsLoader(ISettings& settings, ISettings& credentials)
      : _settings(settings), _credentials(credentials) {}

  std::optional<AuthType> LastAuthType() const {
    const auto type = _settings.FindInt("LastAuthType");
    return type ? std::optional(static_cast<AuthType>(*type)) : std::nullopt;
  }
  void SaveLastAuthType(AuthType type) { _settings.Set("LastAuthType", static_cast<int>(type)); }
  void DeleteLastAuthType() { _settings.Delete("LastAuthType"); }

  std::optional<std::string> AuthToken() const { return _credentials.FindString("AuthToken"); }
  void SaveAuthToken(const std::string& token) { _credentials.Set("AuthToken", token); }
  void DeleteAuthToken() { _credentials.Delete("AuthToken"); }

  bool IsSoundEnabled() const { return _settings.FindInt("SoundEnabled").value_or(1) == 1; }
  void SaveSoundEnabled(bool isEnabled) { _settings.Set("SoundEnabled", isEnabled ? 1 : 0); }

 private:
  ISettings& _settings;
  ISettings& _credentials;
};

}  // namespace kelpo
