#pragma once

#include "entities/Interfaces.h"
#include "match/level/Match.h"
#include "reactive/Subject.h"

namespace kelpo {

// Tells code outside of the match's world about the state of the match. Subscribers that are added while it
// is created also get the current values:
//
//     world.Container.Create<MatchListener>([&](MatchListener& it) {
//       it.OnMatchStateChanged.Subscribe([this](MatchState state) { ... }).AddTo(_subscriptions);
//     });
class MatchListener final : public Entity, public IListener {
 public:
  Property<class Match*> Match{this, "Match"};

  Subject<MatchState> OnMatchStateChanged;
  Subject<int> OnStartCountdownSecondChanged;

  int StartCountdownSecond() const;  // from 59 down to 0; also 0 if there is no countdown

 private:
  void Rules(ListenerContext& context) override;
};

}  // namespace kelpo
