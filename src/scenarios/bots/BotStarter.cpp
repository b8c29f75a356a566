#include "scenarios/bots/BotStarter.h"

#include "definitions/LevelDef.h"
#include "definitions/ObstacleDef.h"
#include "entities/Container.h"
#include "entities/ListenerContext.h"
#include "foundation/LogManager.h"
#include "match/Timer.h"
#include "match/enemies/NavAspect.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "pathfinding/PathWorld.h"
#include "scenarios/bots/BotEntity.h"

namespace kelpo {

BotStarter::BotStarter() = default;
BotStarter::~BotStarter() = default;

void BotStarter::Rules(ListenerContext& context) {
  context.For<Obstacle>().When(LifetimeEventType::Created).Do([this](Obstacle& obstacle) {
    obstacle.NavAspect->PathWorld.Set(&Paths());
    obstacle.NavAspect->InitializeStatic(obstacle.Polygon(), obstacle.Position);
  });
  context.For<Player>()
      .On([](const Player& player) { return player.IsDead; })
      .OfRuleName("Rule_BotStarter_1")
      .BindToValueFrom([this](Player& player, bool isDead) {
        if (isDead || !player.Profile->IsCurrent()) return;
        Warn(LogOf<BotEntity>(), "--------------- Created ::: " + player.ToString());
        _bot = &Create<BotEntity>([&](BotEntity& bot) {
          bot.NavAspect->PathWorld.Set(&Paths());
          bot.Initialize(player, Parameters);
        });
      });
  context.For(this)
      .On([](const BotStarter& it) {
        return it.Match != nullptr && it.Match->PlayTimer() != nullptr && it.Match->PlayTimer()->IsFinished();
      })
      .OfRuleName("Rule_BotStarter_2")
      .WhenTrue([this] { Stop(); });
  context.For(this)
      .On([](const BotStarter& it) {
        return it.Match != nullptr && it.Match->State == MatchState::Finishing;
      })
      .OfRuleName("Rule_BotStarter_3")
      .WhenTrue([this] { Stop(); });
}

void BotStarter::Step() {
  if (_bot != nullptr) _bot->Step();
}

PathWorld& BotStarter::Paths() {
  if (_paths == nullptr)
    _paths = std::make_unique<PathWorld>(Node->Domain->Get<kelpo::Match>()->LevelDef().Rect);
  return *_paths;
}

void BotStarter::Stop() const {
  Warn(LogOf<BotEntity>(), "Match finished cuz game over");
  if (StopAction) StopAction();
}

}  // namespace kelpo
