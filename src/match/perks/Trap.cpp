#include "match/perks/Trap.h"

#include <stdexcept>

#include "match/players/Profile.h"

namespace kelpo {

void Trap::Lay(const Entity&, std::string_view, Vector2, Profile*, int) {
  throw std::logic_error("Trap::Lay isn't built yet");
}

Profile* Trap::KillAssistTriggeredBy() const { return TriggeredBy; }

}  // namespace kelpo
