#include "match/players/Profile.h"

#include <stdexcept>

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt() { throw std::logic_error("Profile isn't built yet"); }

}  // namespace

int Profile::MaxHealth() const { NotBuilt(); }
float Profile::MoveSpeed() const { NotBuilt(); }
int Profile::KelpoCapacity() const { NotBuilt(); }
float Profile::KelpoSpeed() const { NotBuilt(); }
float Profile::OthersPerkDuration() const { NotBuilt(); }
float Profile::Armor() const { NotBuilt(); }
const struct SkinDef& Profile::SkinDef() const { NotBuilt(); }
bool Profile::IsCurrent() const { NotBuilt(); }
int Profile::Aggression() const { NotBuilt(); }
void Profile::InitForBot() { NotBuilt(); }
void Profile::CooldownPerks() { NotBuilt(); }
void Profile::Reset() { NotBuilt(); }

}  // namespace kelpo
