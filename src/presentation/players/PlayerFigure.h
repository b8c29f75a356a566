#pragma once

#include <initializer_list>
#include <utility>

#include "definitions/WeaponDef.h"
#include "presentation/Figure.h"

namespace kelpo {

class Player;

// A player's two skeletons, one seen from the front and one from behind, controlled as one. Animation track 0
// is for standing and running, 1 for damage taken, 2 for shots and death.
class PlayerFigure {
 public:
  PlayerFigure(Figure& front, Figure& back, const Player& player);

  Figure& Shown() const { return _aim == Aim::Up ? _back : _front; }
  std::pair<Vector2, float> Head() const;  // its position relative to the figure, and its angle in degrees
  bool IsVisible() const;                  // in the last frame

  // Turn the figure to its way or, if the player aims, to their target. Then it may run backwards.
  void Face(Vector2 way);
  void AimAt(Vector2 target, Vector2 way);
  // Call these once per frame, in this order. PauseWhileInvisible stops the animations while no camera shows
  // the figure.
  void Run(float speed);
  void PauseWhileInvisible();

  void Reset();  // back to the setup pose, with the current equipment and status effects
  void ShowWeapons();
  void ShowWeapons(bool standard, bool ultimate);  // only these are visible
  void Shoot(Vector2 direction);
  void ShowDamage();
  TimeSpan Die();  // returns the duration; 0 if the figure isn't visible

  void SetFrozen(bool isFrozen);
  void SetInked(bool isInked);

 private:
  enum class Aim { Down, SideDown, Side, SideUp, Up };

  const WeaponDef* Weapon() const;  // the current one, or null
  void PointBlow(Vector2 direction);
  void Turn(Vector2 direction);
  void TurnTo(Aim wanted);
  void ShowRun();

  void HoldRanged(const WeaponSkeletonDescription& weapon);
  void HoldMelee(const WeaponSkeletonDescription& weapon);
  void HoldWeapon();
  void ShowOnBack(const WeaponSkeletonDescription& weapon);
  static void ShowAttachment(Figure& side, const Optional<PlayerSkeletonAttachment>& attachment);
  static void Clear(Figure& side, std::initializer_list<PlayerSkeletonSlot> slots);

  Figure& _front;
  Figure& _back;
  const Player& _player;
  Aim _aim = Aim::Side;
  float _speed = 0;
  bool _runsForwards = true;  // for a way at a right angle to the aim, it stays as it was
  bool _isFrozen = false;
  bool _isInked = false;
};

}  // namespace kelpo
