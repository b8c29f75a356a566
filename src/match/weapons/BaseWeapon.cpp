#include "match/weapons/BaseWeapon.h"

#include <stdexcept>

#include "match/weapons/WeaponClipController.h"

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt() { throw std::logic_error("BaseWeapon isn't built yet"); }

}  // namespace

BaseWeapon::BaseWeapon() = default;
BaseWeapon::~BaseWeapon() = default;

const struct WeaponDef& BaseWeapon::WeaponDef() const { NotBuilt(); }
float BaseWeapon::Damage() const { NotBuilt(); }
int BaseWeapon::MaxAmmo() const { NotBuilt(); }
int BaseWeapon::ShootDelay() const { NotBuilt(); }
float BaseWeapon::ShootScatter() const { NotBuilt(); }
float BaseWeapon::ShootDistance() const { NotBuilt(); }
int BaseWeapon::AimDelay() const { NotBuilt(); }
int BaseWeapon::BurstDelay() const { NotBuilt(); }
int BaseWeapon::BurstCount() const { NotBuilt(); }
float BaseWeapon::DotDamage() const { NotBuilt(); }
int BaseWeapon::DotDelay() const { NotBuilt(); }
int BaseWeapon::DotDuration() const { NotBuilt(); }
int BaseWeapon::ClipCells() const { NotBuilt(); }
int BaseWeapon::ClipCellRecoverDelay() const { NotBuilt(); }
float BaseWeapon::ThrowOffVelocity() const { NotBuilt(); }
float BaseWeapon::ThrowOffDecelerationVelocity() const { NotBuilt(); }
bool BaseWeapon::CanShoot() const { NotBuilt(); }
bool BaseWeapon::IsCurrent() const { NotBuilt(); }
void BaseWeapon::ResetClip() { NotBuilt(); }

}  // namespace kelpo
