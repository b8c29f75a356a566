#pragma once

#include "definitions/StatusEffectDef.h"
#include "match/IKillAssistanceClient.h"
#include "match/Timer.h"

namespace kelpo {

class Actor;

// A temporary status effect on an actor. Most effects do nothing themselves: other code checks the actor's
// StatusEffectHolder for them.
class StatusEffectBase : public Entity, public IListener, public IKillAssistanceClient {
 public:
  Property<class Profile*> OwnerProfile{this, "OwnerProfile", Replicated};  // the participant who caused it
  Property<Actor*> Target{this, "Target", Replicated};
  Property<int> DurationMs{this, "DurationMs", Replicated};
  Property<Timer*> DestroyTimer{this, "DestroyTimer", Replicated};

  virtual StatusEffectType Type() const = 0;

  // Starts the effect, or restarts its time.
  virtual void Apply();

  void Rules(ListenerContext& context) override;
  Profile* KillAssistTriggeredBy() const override;

 protected:
  StatusEffectBase() = default;
};

class BaitStatusEffect final : public StatusEffectBase {
 public:
  StatusEffectType Type() const override { return StatusEffectType::Bait; }
};
class FreezeStatusEffect final : public StatusEffectBase {
 public:
  StatusEffectType Type() const override { return StatusEffectType::Freeze; }
};
class InkStatusEffect final : public StatusEffectBase {
 public:
  StatusEffectType Type() const override { return StatusEffectType::Ink; }
};
class ShieldStatusEffect final : public StatusEffectBase {
 public:
  StatusEffectType Type() const override { return StatusEffectType::Shield; }
};
class StunStatusEffect final : public StatusEffectBase {
 public:
  StatusEffectType Type() const override { return StatusEffectType::Stun; }
};

}  // namespace kelpo
