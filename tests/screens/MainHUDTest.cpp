#include <algorithm>

#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/stage/Transform.h"
#include "screens/fixtures/Menus.h"
#include "screens/hud/HudComponents.h"
#include "screens/hud/MainHUD.h"
#include "screens/hud/MainHUDVignette.h"
#include "screens/tutorial/TutorialFinger.h"
#include "screens/tutorial/TutorialHint.h"

namespace kelpo {
namespace {

class MainHUDTest : public Menus, public testing::WithParamInterface<GalleryWindow> {
 protected:
  MainHUDTest() : Menus(GetParam()) {
    bool isThere = false;
    _resources
        .Load({"atlases_mainhud", "atlases_avatars", "atlases_icons_menu", "textures_scenes_1_base_minimap",
               "rigs_effects_overlays_ink", "textures_scenes_7_base_minimap", "atlases_tutorial",
               "prefabs_screens_tutorialhint", "prefabs_screens_tutorialfinger", "prefabs_screens_mainhud",
               "prefabs_screens_mainhudvignette"},
              [&] { isThere = true; })
        .AddTo(_alive);
    while (!isThere) Settle();
  }

  // Shows a part of the arena, to see how the HUD stands out from it.
  void ShowGround() {
    Scene& scene = _headless.Stage.ActiveScene();
    auto& camera = scene.Add("Camera").Add<Camera>();
    camera.Size = 3, camera.Mask = 1;
    const auto picture = _resources.GetFromCacheOrFail<Texture>("textures_scenes_1_base_minimap");
    for (int i = 0; i < 2; ++i) {
      SceneObject& icon = scene.Add("Icon");
      icon.SetLayer(MainHUDMiniMapController::IconsLayer);
      icon.Transform().LocalScale = {3.0f + i, 3.0f + i, 1};
      icon.Transform().LocalPosition = {4.0f * i, 1, 0};
      icon.Add<SpriteRenderer>().Sprite = AvatarIcon(_services, i == 0 ? "Pirate" : "Kid");
    }
    scene.Add("Ground").Add<SpriteRenderer>().Sprite = Sprite::Whole(picture, float(picture->Width()) / 28);
  }

  std::ptrdiff_t Ink() {  // counts the pixels of ink
    const Image seen = _gallery.Picture.Read();
    std::ptrdiff_t count = 0;
    for (int y = 0; y < seen.Height(); ++y) count += std::ranges::count(seen.Row(y), Pixel{43, 26, 85, 255});
    return count;
  }
};

TEST_P(MainHUDTest, ShowsTheStateOfTheMatch) {
  ShowGround();
  const auto hud = std::make_shared<MatchHud>(RoomIdentity{1, RoomTypeCode::PVP});
  const char* skins[] = {"Kid", "Pirate", "Robot", "Rival"};
  for (int i = 0; i < 4; ++i) {
    hud->Players.AddNew(
        [&](MainHUDPlayerModel& player) {
          player.Name = std::string(skins[i]) + "ling";
          player.SkinName = skins[i];
          player.Scores = 130 - i * 40;
          player.IsCurrentPlayer = i == 1;
          player.IsDie = i == 3;
          player.IsDisconnected = i == 2;
        },
        hud->Players);
  }
  hud->MatchTime = 134;
  hud->IsEnableInput = true;
  hud->Weapons[0]->IconName = "StandardWeapon/Pistol";
  hud->Weapons[1]->IconName = "UltimateWeapon/Minigun";
  hud->Weapons[1]->AmmoCount = 40;
  hud->Perks[0]->IconName = "Perks/Freeze";
  hud->Perks[0]->CooldownProgress = 0.3f;
  hud->Perks[0]->IsCooldown = true;
  hud->Perks[1]->IconName = "Perks/Wall";
  hud->Perks[1]->CooldownProgress = 1;
  _services.Screens.ShowView<MainHUDViewModel>()->Hud = hud;
  _services.Screens.ShowView<MainHUDVignetteViewModel>()->Hud = hud;
  hud->OnPlayerDie.OnNext({"TXT_ZOMBIE_NAME", "zombie", "", "Kidling", "Kid", "Icons-dead_by_zombie"});
  hud->OnPlayerDie.OnNext(
      {"Pirateling", "Pirate", "Perks-Ink_assist", "Rivalling", "Rival", "Icons-dead_by_trap"});
  Look("hud");
  const auto before = Ink();
  hud->IsInkVisible = true;
  _gallery.Run(30);
  Look("ink");
  EXPECT_GT(Ink(), before + 10'000);
  hud->IsInkVisible = false;
  for (int i = 0; i < 5; ++i) {
    Run(i == 0 ? 600ms : 130ms);
    _gallery.Run(1);
    EXPECT_EQ(Ink(), before) << "the ink has reappeared";
  }
}

TEST_P(MainHUDTest, IntroducesControlsOneByOne) {
  ShowGround();
  const auto hud = std::make_shared<MatchHud>(RoomIdentity{7, RoomTypeCode::Tutorial});
  hud->IsEnableInput = true;
  _services.Screens.ShowView<MainHUDViewModel>()->Hud = hud;
  hud->Weapons[0]->IconName = "StandardWeapon/Pistol";
  EXPECT_THROW(Find("AttackStick"), std::runtime_error);
  const auto hint = _services.Screens.ShowView<TutorialHintViewModel>();
  const auto finger = _services.Screens.ShowView<TutorialFingerViewModel>();
  hint->ShowHint("TUTORIAL_SCENARIO_HINT_STEP_INITIAL", false);
  finger->ShowFinger({230, 230}, {330, 330}, {0, 0}, 1, false, "Idle");
  Look("tutorial_walk");

  hud->ChangeHUDPartsVisibility(MainHudPartsEnum::AttackStick, true);
  hint->ShowHint("TUTORIAL_SCENARIO_HINT_TAP_ATTACK_STICK_TO_AUTO_ATTACK", true);
  finger->ShowFinger({-266, 390}, {-266, 390}, {1, 0}, 1, false, "Tap");
  Run(600ms);
  Look("tutorial_shoot");
  finger->HideFinger();
  hint->HideHint();
  Run(20ms);
  EXPECT_THROW(Find("Finger"), std::runtime_error);
  EXPECT_THROW(Find("Panel"), std::runtime_error);
}

INSTANTIATE_TEST_SUITE_P(Windows, MainHUDTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
