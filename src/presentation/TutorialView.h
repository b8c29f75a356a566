#pragma once

#include "presentation/BattleViewBase.h"

namespace kelpo {

// Shows the tutorial's match.
class TutorialView final : public BattleViewBase {
 public:
  using BattleViewBase::BattleViewBase;
  ~TutorialView() override { Dispose(); }

 private:
  void OnDispose() override { Services.Sounds.Mapper.StopAllSounds("SFX"); }
};

}  // namespace kelpo
