#pragma once

#include "match/perks/Trap.h"
#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// A trap on the ground. It fades in, and vanishes slowly.
class TrapView final : public View<Trap> {
 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
  void OnModelDestroyed() override;
  void OnEnd() override;

  std::string _activateSound, _deactivateSound;  // if the first is empty, the trap is silent
};

}  // namespace kelpo
