#pragma once

#include <string>

namespace kelpo {

class IMachine;

// Opens a mail to the people who make this game, which tells them what device and version the player has.
void OpenFeedbackMail(IMachine& machine, const std::string& address);

}  // namespace kelpo
