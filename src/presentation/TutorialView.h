#pragma once

#include "presentation/BattleViewBase.h"

namespace kelpo {

// Shows the match that teaches the game.
class TutorialView final : public BattleViewBase {
 public:
  using BattleViewBase::BattleViewBase;
  ~TutorialView() override { Dispose(); }

 private:
  void OnDispose() override { Services.Sounds.Mapper.StopAllSounds("SFX"); }
};

}  // namespace kelpo
