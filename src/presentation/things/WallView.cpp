#include "presentation/things/WallView.h"

#include "engine/motion/Motions.h"
#include "engine/picture/SpriteAtlas.h"
#include "engine/picture/SpriteRenderer.h"
#include "match/Timer.h"
#include "presentation/Pictures.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void WallView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Wall& it) { return it.Polygon(); }).Do(&WallView::Raise);
  rules(2, [](const Wall& it) {
    return it.Timer->IsStarted && it.Timer->Remained() < 300ms;
  }).Do([this](bool isEnding) {
    if (isEnding) Stretch(1, 0);
  });
}

// Each piece is sorted on its own, so that a player can stand inside the ring.
void WallView::Raise(const std::vector<Vector2>& outline) {
  if (outline.empty()) return;
  for (const auto& part : Object().Children()) part->Destroy();
  Place().SetPosition(Model->Position());
  The<GameEventBus>().Publish(GameViewEventSkillActivate({"Wall"}, {Place().Position()}));
  const auto pieces = Asset<SpriteAtlas>("atlases_effects_wallperk");
  for (const Vector2 point : outline) {
    SceneObject& part = Object().AddChild("Part");
    part.Transform().SetPosition(point);
    part.Add<SpriteRenderer>().Sprite = RandomSprite(*pieces, *Rnd);
  }
  Stretch(0, 1);
}

void WallView::Stretch(float from, float to) {
  const auto stretch = [this](float height) {
    for (const auto& part : Object().Children()) part->Transform().LocalScale = {1, height, 1};
  };
  stretch(from);
  The<Motions>().Run(Object(), {MoveNumber(from, to, 0.3f, stretch)});
}

void WallView::OnEnd() {
  The<GameEventBus>().Publish(GameViewEventSkillDeactivate({"Wall"}, {Place().Position()}));
}

}  // namespace kelpo
