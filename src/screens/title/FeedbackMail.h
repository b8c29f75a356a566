#pragma once

#include <string>

namespace kelpo {

class IMachine;

// Opens an e-mail to `address`, with facts about the player's device and the game's version.
void OpenFeedbackMail(IMachine& machine, const std::string& address);

}  // namespace kelpo
