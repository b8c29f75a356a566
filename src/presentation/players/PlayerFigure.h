#pragma once

#include <initializer_list>
#include <utility>

#include "definitions/WeaponDef.h"
#include "presentation/Figure.h"

namespace kelpo {

class Player;

// A player's two skeletons, one seen from the front and one from behind, moved as one. Track 0 is for how he
// stands and runs, 1 for hits that he takes, 2 for his shots and his death.
class PlayerFigure {
 public:
  PlayerFigure(Figure& front, Figure& back, const Player& player);

  Figure& Shown() const { return _aim == Aim::Up ? _back : _front; }
  std::pair<Vector2, float> Head() const;  // where it is on his body, and how far it leans
  bool IsVisible() const;                  // as of the last frame

  // Once a frame, in this order: how fast he runs, and where he aims; and nobody need animate who isn't seen.
  void Run(float speed);
  void AimAt(Vector2 direction);
  void RestUnseen();

  void Reset();  // stands there as at first, with all that he has and suffers
  void ShowWeapons();
  void ShowWeapons(bool standard, bool ultimate);  // only those
  void Shoot();
  void ShowDamage();
  TimeSpan Die();  // how long it takes; 0 when nobody would see it

  void SetFrozen(bool isFrozen);
  void SetInked(bool isInked);

 private:
  enum class Aim { Down, SideDown, Side, SideUp, Up };

  const WeaponDef* Weapon() const;  // in his hand, or null
  Aim Resolve(Aim wanted) const;
  void Turn(Vector2 direction);
  void TurnTo(Aim aim);
  void ShowRun();

  void HoldRanged(const WeaponSkeletonDescription& weapon);
  void HoldMelee(const WeaponSkeletonDescription& weapon);
  void HoldWeapon();
  void Sling(const WeaponSkeletonDescription& weapon);  // over his back
  static void Put(Figure& side, const Optional<PlayerSkeletonAttachment>& attachment);
  static void Clear(Figure& side, std::initializer_list<PlayerSkeletonSlot> slots);

  Figure& _front;
  Figure& _back;
  const Player& _player;
  Aim _aim = Aim::Side;
  float _speed = 0;
  bool _isFrozen = false;
  bool _isInked = false;
};

}  // namespace kelpo
