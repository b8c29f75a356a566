#include "match/level/Arena.h"

#include <stdexcept>

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt() { throw std::logic_error("Arena isn't built yet"); }

}  // namespace

Enemy& Arena::CreateEnemy(const EnemyDescriptor&, int, Vector2) { NotBuilt(); }

void Arena::OpenChestAt(const ChestDef&, Vector2) { NotBuilt(); }
void Arena::CreateKelposAt(Vector2, int) { NotBuilt(); }
void Arena::CreateWeaponAt(Vector2, std::string_view, int) { NotBuilt(); }

}  // namespace kelpo
