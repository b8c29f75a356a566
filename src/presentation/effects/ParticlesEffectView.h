#pragma once

#include "match/Actor.h"
#include "match/Timer.h"
#include "presentation/View.h"

namespace kelpo {

// Particles at an actor. DelayedDestroy stops new ones and gives the others time to fade out.
class ParticlesEffectView : public View<Actor> {
 public:
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};
  std::string EffectName;  // both are set before OnStart
  TimeSpan FadeOut{};

  void DelayedDestroy();
  void SetParent(SceneObject& parent) { Object().SetParent(&parent, Keep::LocalPlace); }

 protected:
  void OnStart() override;
  void Rules(ListenerContext& context) override;
  SceneObject& Effect() const { return *_effect; }

 private:
  Handle<SceneObject> _effect;
};

}  // namespace kelpo
