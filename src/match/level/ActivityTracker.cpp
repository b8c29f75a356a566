#include "match/level/ActivityTracker.h"

#include <stdexcept>

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt() { throw std::logic_error("ActivityTracker isn't built yet"); }

}  // namespace

void ActivityTracker::KelposCollected(Player&, int) { NotBuilt(); }
void ActivityTracker::ZombieKilled(Player*, Enemy&) { NotBuilt(); }
void ActivityTracker::KillAssisted(const IKillAssistanceClient&, Player&) { NotBuilt(); }
void ActivityTracker::CreateDeathSignal(IKillAssistanceClient*, Profile&) { NotBuilt(); }

}  // namespace kelpo
