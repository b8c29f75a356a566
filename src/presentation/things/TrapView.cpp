#include "presentation/things/TrapView.h"

#include "definitions/TrapDef.h"
#include "engine/motion/Motions.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void TrapView::OnStart() {
  const struct TrapDef& def = Model->TrapDef();
  Dress(*Body, def.Skeleton());
  Place().SetPosition(Model->Position());
  Place().LocalScale = {Model->Scale->x, Model->Scale->y, 1};

  Body->Appear();
  const auto fade = [this](float alpha) { Body->Body().Light.a = alpha; };
  The<Motions>().Run(Object(), {MoveNumber(0, 1, 0.18f, fade, Ease::Linear)});

  _activateSound = def.ActivateSound;
  _deactivateSound = def.DeactivateSound;
  if (_activateSound.empty()) return;
  The<GameEventBus>().Publish(GameViewEventSkillActivate({_activateSound}, {Place().Position()}));
}

void TrapView::OnModelDestroyed() {
  Body->Disappear([this] { DestroySelf(); });
}

void TrapView::OnEnd() {
  if (_activateSound.empty()) return;
  The<GameEventBus>().Publish(GameViewEventSkillDeactivate({_deactivateSound}, {Place().Position()}));
}

}  // namespace kelpo
