#pragma once

#include "entities/Interfaces.h"
#include "match/level/Match.h"
#include "reactive/Subject.h"

namespace kelpo {

// Tells those who are no entities how far the match is. Who is there when it is made hears how it is then:
//
//     world.Container.Create<MatchListener>([&](MatchListener& it) {
//       it.OnMatchStateChanged.Subscribe([this](MatchState state) { ... }).AddTo(_subscriptions);
//     });
class MatchListener final : public Entity, public IListener {
 public:
  Property<class Match*> Match{this, "Match"};

  Subject<MatchState> OnMatchStateChanged;
  Subject<int> OnStartCountdownSecondChanged;

  int StartCountdownSecond() const;  // from 59 down; 0 also when there is no countdown

 private:
  void Rules(ListenerContext& context) override;
};

}  // namespace kelpo
