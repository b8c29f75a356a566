#pragma once

#include <string>
#include <string_view>

#include "engine/skeleton/SkeletonAnimation.h"
#include "foundation/Vector2.h"
#include "showcase/HeroModel.h"

namespace kelpo {

// The two skeletons of a player, one seen from the front and one from behind, moved as one figure.
class PlayerFigure {
 public:
  enum class Aim { Down, SideDown, Side, SideUp, Up };

  PlayerFigure(SkeletonAnimation& front, SkeletonAnimation& back) : _front(&front), _back(&back) {}

  void Dress(const HeroModel& model, const std::string& skin);
  void SetWeapon(const std::string& weapon);
  void SetAim(Vector2 direction);
  void Run(float speed);  // a loop, as fast as the steps are; 0 stands
  void PlayOnce(int track, std::string_view animation, float atMostSeconds = 0);
  float Duration(std::string_view animation) const;
  void Reset();
  SkeletonAnimation& Shown() const { return _aim == Aim::Up ? *_back : *_front; }

 private:
  void Loop(std::string_view animation, float pace);
  void ShowWeapon();

  Handle<SkeletonAnimation> _front, _back;
  Aim _aim = Aim::Side;
  std::string _weapon;
};

}  // namespace kelpo
