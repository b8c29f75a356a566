#include "presentation/things/TutorialDoorView.h"

#include "engine/picture/SpriteAtlas.h"
#include "presentation/Pictures.h"

namespace kelpo {

void TutorialDoorView::OnStart() {
  Picture->Sprite = RandomSprite(*Asset<SpriteAtlas>("atlases_effects_wallperk"), *Rnd);
}

void TutorialDoorView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const TutorialDoor& it) { return it.Position; }).Do([this](Vector2 position) {
    Place().SetPosition(position);
  });
}

}  // namespace kelpo
