#pragma once

#include "match/perks/Trap.h"
#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// A place that hurts. It fades in, and vanishes slowly.
class TrapView final : public View<Trap> {
 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
  void OnModelDestroyed() override;
  void OnEnd() override;

  std::string _activateSound, _deactivateSound;  // without the first it is silent
};

}  // namespace kelpo
