#include "screens/results/MatchResultsScreen.h"

#include <algorithm>

#include "client/rooms/RoomController.h"
#include "definitions/PlayerDef.h"
#include "foundation/LogManager.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void MatchResultsModel::OnInitialize() {
  const auto match = Checked(_services.Rooms.Room())->RequestContext<MatchContext>();
  Own = {};
  for (const PlayerMatchResult& result : match->Results()) {
    if (result.IsCurrent) Own = result;
    PlayerResults.AddNew(result);
  }
  DetailedRewardItems.AddNew("REWARD_KELPOS", Own.TransferredKelpos, Own.ScoreKelpos);
  DetailedRewardItems.AddNew("REWARD_ZOMBIE_KILLS", Own.ZombiesKilled, Own.ScoreZombieKills);
  DetailedRewardItems.AddNew("REWARD_KILL_ASSIST", Own.KillAssists, Own.ScoreKillAssists);
}

void MatchResultsModel::OnDispose() {
  PlayerResults.Dispose();
  DetailedRewardItems.Dispose();
}

void MatchResultsModel::Proceed() { _services.Rooms.RoomJoin(RoomTypeCode::Meta); }

std::string MatchResultsPlayerViewModel::AnimationName() const {
  return PlayerDef::FinalScreenAnimations.ValueOr(Model->Result.Place, "idle");
}

void MatchResultsViewModel::OnInitialize() {
  Show(Model->PlayerResults, PlayerResult);
  Show(Model->DetailedRewardItems, DetailedRewards);
  _counter.Start(std::min(0, Model->Own.Score), Model->Own.Score, 1.5f);
  When(IsShown)
      .Subscribe([this](bool isShown) {
        if (isShown) PublishResult();
      })
      .AddTo(Alive);
}

void MatchResultsViewModel::PublishResult() const {
  const PlayerMatchResult& own = Model->Own;
  const int place = own.Place == 0 ? 4 : own.Place;
  if (place <= 2) {
    Services.Events.Publish<GameViewEventMatchResultGood>();
  } else {
    Services.Events.Publish<GameViewEventMatchResultBad>();
  }
  Services.Events.Publish(GameViewEventMatchResultPlayerReaction({std::to_string(place)}));
  Services.Events.Publish(GameViewEventMatchResultMusic({std::to_string(place)}));

  if (own.Place == 0)
    return Error(LogOf<MatchResultsViewModel>(), "Unable to find results for current player!");
  Services.Events.Publish(GameViewEventMatchResultsViewEnabled({{{"place", own.Place},
                                                                 {"kill_assist", own.KillAssists},
                                                                 {"zombie_kills", own.ZombiesKilled},
                                                                 {"kelpos_collected", own.ScoreKelpos},
                                                                 {"battle_points_collected", own.Score}}}));
}

}  // namespace kelpo
