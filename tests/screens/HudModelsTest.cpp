#include "definitions/fixtures/PlayableSet.h"
#include "engine/picture/Camera.h"
#include "engine/stage/RectTransform.h"
#include "screens/fixtures/Menus.h"
#include "screens/hud/MainHUD.h"
#include "screens/hud/MainHUDVignette.h"

namespace kelpo {
namespace {

class HudModelsTest : public Menus {
 protected:
  const std::shared_ptr<MatchHud> _hud = std::make_shared<MatchHud>(RoomIdentity{1, RoomTypeCode::PVP});
};

TEST_F(HudModelsTest, RankPlayersAndRemoveOldDeaths) {
  const auto places = [this] {
    std::vector<int> all;
    for (const auto& player : _hud->Players) all.push_back(player->Place);
    return all;
  };
  for (const int scores : {10, 30, 10})
    _hud->Players.AddNew([&](MainHUDPlayerModel& player) { player.Scores = scores; }, _hud->Players);
  EXPECT_THAT(places(), testing::ElementsAre(2, 1, 3));
  _hud->Players[0]->Scores = 30;
  EXPECT_THAT(places(), testing::ElementsAre(1, 2, 3));

  const auto model = std::make_shared<MainHUDModel>(_services);
  model->Hud = _hud;
  model->Initialize();
  _hud->OnPlayerDie.OnNext({.KillerName = "Ada"});
  Run(1s);
  _hud->OnPlayerDie.OnNext({.KillerName = "Bob"});
  Run(2020ms);
  ASSERT_EQ(model->DeathReasons.Count(), 1);
  EXPECT_EQ(model->DeathReasons[0]->Reason.KillerName, "Bob");
  Run(1s);
  EXPECT_EQ(model->DeathReasons.Count(), 0);
  model->Dispose();
}

// Authors may build arenas of any shape.
TEST_F(HudModelsTest, MinimapIconsFitTheGround) {
  bool isThere = false;
  _resources
      .Load({"atlases_mainhud", "atlases_avatars", "atlases_icons_menu", "textures_scenes_1_base_minimap",
             "prefabs_screens_mainhud"},
            [&] { isThere = true; })
      .AddTo(_alive);
  while (!isThere) Settle();
  for (const Vector2 size : {Vector2{28, 16}, {40, 10}, {20, 20}}) {
    const ChangedPlayableSet defs(
        [&](DefinitionsDto& set) { set.LevelDefs[0].Rect = Rect::FromCenterSize({}, size); });
    const auto display = _services.Screens.ShowView<MainHUDViewModel>();
    display->Hud = _hud;
    const Vector2 ground = Find("Ground").RectTransform()->Size();
    const auto& camera = *_headless.Stage.ActiveScene().Root().Find("MiniMapCamera")->Get<Camera>();
    EXPECT_FLOAT_EQ(Find("Icons").RectTransform()->Size().y / (2 * camera.Size),
                    std::min(ground.x / size.x, ground.y / size.y));
    display->Dispose();
    Settle();
  }
}

TEST_F(HudModelsTest, VignetteShowsTheMostUrgentEffect) {
  const auto model = std::make_shared<MainHUDVignetteModel>(_services);
  const auto vignette = std::make_shared<MainHUDVignetteViewModel>(model, _services);
  const auto after = [&](TimeSpan time) {
    Run(time);
    return vignette->VignetteAlpha();
  };
  vignette->FollowModel();
  model->Initialize();
  model->Hud = _hud;

  _hud->OnCurrentPlayerTakenDamage.OnNext(true);
  EXPECT_NEAR(after({}), 0.3f, 0.01f);
  EXPECT_NEAR(after(240ms), 0.15f, 0.02f);
  EXPECT_EQ(after(300ms), 0);

  _hud->CurrentPlayerHealthAmount = 0.24f;
  EXPECT_NEAR(after(740ms), 0.15f, 0.02f);
  EXPECT_NEAR(after(800ms), 0.3f, 0.02f);  // it repeats
  _hud->OnCurrentPlayerTakenDamage.OnNext(true);
  EXPECT_NEAR(after(240ms), 0.15f, 0.02f);

  _hud->OnCurrentPlayerDie.OnNext(true);
  EXPECT_NEAR(after(1480ms), 0.5f, 0.02f);
  _hud->OnCurrentPlayerDie.OnNext(false);
  EXPECT_EQ(after(20ms), 0);
  model->Dispose();
}

}  // namespace
}  // namespace kelpo
