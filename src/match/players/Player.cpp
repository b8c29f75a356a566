#include "match/players/Player.h"

#include <stdexcept>

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt() { throw std::logic_error("Player isn't built yet"); }

}  // namespace

Vector2 Player::ServerPosition() const { NotBuilt(); }
PlayerState* Player::CurrentStateToView() const { NotBuilt(); }
float Player::MaxHealth() const { NotBuilt(); }
bool Player::CannotAct() const { NotBuilt(); }
Vector2 Player::InputWalkAxis() const { NotBuilt(); }
Vector2 Player::InputDirection() const { NotBuilt(); }
bool Player::IsAutoAiming() const { NotBuilt(); }
bool Player::IsManualAiming() const { NotBuilt(); }
bool Player::IsUsingWeapon() const { NotBuilt(); }
bool Player::IsWeaponAimed() const { NotBuilt(); }
BaseWeapon* Player::CurrentWeapon() const { NotBuilt(); }
BaseWeapon* Player::GetUltimateWeapon() const { NotBuilt(); }
int Player::MaxPassiveEnemies() const { NotBuilt(); }
int Player::MaxAggressiveEnemies() const { NotBuilt(); }
Rect Player::ActiveBorder() const { NotBuilt(); }
Rect Player::EnemySpawnBorder() const { NotBuilt(); }
Rect Player::EnemyAggrBorder() const { NotBuilt(); }
void Player::ReaggrEnemiesWithinAggressionRadius() { NotBuilt(); }
bool Player::PickUp(Pickup&) { NotBuilt(); }
bool Player::CanPickUp(const Pickup&) const { NotBuilt(); }
void Player::StopTransferringKelpos() { NotBuilt(); }
void Player::Hurt(float, IKillAssistanceClient&) { NotBuilt(); }
void Player::Kill(IKillAssistanceClient*) { NotBuilt(); }
void Player::SpawnAt(Vector2) { NotBuilt(); }
void Player::Disable() { NotBuilt(); }

}  // namespace kelpo
