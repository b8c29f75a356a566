#pragma once

#include "engine/picture/ParticleSystem.h"
#include "match/perks/Magnet.h"
#include "presentation/View.h"

namespace kelpo {

// Shows how far a magnet reaches.
class MagnetView final : public View<Magnet> {
 public:
  std::string TemplateName() const override { return "fxs_prefabs_battle_fx_magnet"; }

 private:
  Child<ParticleSystem> Circle{this, "part_circle"};
  Child<ParticleSystem> Clouds{this, "part_circle/part_clouds"};
  Child<ParticleSystem> Signs{this, "part_circle/part_in_c"};

  void OnStart() override;
};

}  // namespace kelpo
