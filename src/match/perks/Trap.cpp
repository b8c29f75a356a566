#include "match/perks/Trap.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/TrapDef.h"
#include "entities/Container.h"
#include "entities/ListenerContext.h"
#include "foundation/LogManager.h"
#include "match/BodyAspect.h"
#include "match/NamedTimers.h"
#include "match/PhysicsHelpers.h"
#include "match/Timer.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "physics/QuibBody.h"

namespace kelpo {

void Trap::Spawn(const Entity& creator, std::string_view name, Vector2 position, Profile* triggeredBy,
                 int durationMs) {
  const struct TrapDef* const def = BaseDataFacade::Instance().TrapDefs.Find(name);
  if (def == nullptr) return Error(LogOf<Trap>(), "There is no trap called " + std::string(name));
  if (def->LifetimeMs > 0) durationMs = def->LifetimeMs;
  creator.Create<Trap>([&](Trap& trap) {
    trap.Position = position;
    trap.TrapDefId = def->Id;
    trap.TriggeredBy = triggeredBy;
    if (durationMs > 0) trap.Timer->Start(std::chrono::milliseconds(durationMs));
  });
}

const struct TrapDef& Trap::TrapDef() const { return BaseDataFacade::Instance().TrapDefs[TrapDefId]; }

Polygon Trap::Polygon() const {
  class Polygon outline = *TrapDef().Polygon;
  for (Vector2& point : outline.Points) point = point * Scale();
  return outline;
}

void Trap::OnStart() {
  Scale = TrapDef().Size / TrapDef().Polygon->GetBoundingBox().Size();
  BodyAspect->Initialize(false, Position, Polygon());
  QuibBody& body = *BodyAspect->Body;
  body.CollideWithDynamic = false;
  body.CollideWithStatic = false;
  body.CanTouchFilter = [](const QuibBody&, const QuibBody& other) { return BelongsTo<Player>(other); };
  body.OnTouching = [this](QuibBody&, QuibBody& other) { Touch(dynamic_cast<Player&>(*other.UserData)); };
}

void Trap::OnFinish() { BodyAspect->Dispose(); }

void Trap::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const Trap& trap) { return trap.Timer->IsFinished(); })
      .OfRuleName("Rule_Trap_1")
      .WhenTrue([this] { DestroySelf(); });
}

Profile* Trap::KillAssistTriggeredBy() const { return TriggeredBy; }

void Trap::Touch(Player& player) {
  if (player.IsDead || TrapDef().DamagePerRound <= 0) return;
  if (NamedTimers->Delay("TrapDelay", TrapDef().UseDelayMs)) player.Hurt(TrapDef().DamagePerRound, *this);
}

}  // namespace kelpo
