#pragma once

namespace kelpo {

class IMachine;

// Opens a mail to the people who make this game. It tells them what device and version the player has.
void OpenFeedbackMail(IMachine& machine);

}  // namespace kelpo
