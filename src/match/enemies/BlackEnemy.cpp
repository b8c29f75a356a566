#include "match/enemies/BlackEnemy.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "match/perks/Trap.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {

Profile* BlackEnemy::KillAssistTriggeredBy() const { return KilledBy; }

void BlackEnemy::OnDie() {
  Trap::Spawn(*this, "FirePuddle", Position, KilledBy);
  const auto& explosion = BaseDataFacade::Instance().CommonSettings->ExplosionEffect;
  for (Player* player : GetAll<Player>()) {
    if (Vector2::Distance(Position, player->ServerPosition()) - Player::Radius < explosion->Radius)
      player->Hurt(explosion->Damage, *this);
  }
  Enemy::OnDie();
}

}  // namespace kelpo
