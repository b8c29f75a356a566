#include <gmock/gmock.h>

#include "engine/picture/SortingGroup.h"
#include "engine/stage/ObjectTemplate.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "presentation/players/AimView.h"
#include "presentation/players/PerkFlyingVisualization.h"
#include "presentation/players/PlayerView.h"
#include "presentation/players/PlayerViewInformer.h"
#include "presentation/players/PlayerViewSounds.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

class PlayerViewInformerTest : public testing::Test, protected QuietMatch {
 protected:
  // What is shown above a player.
  static PlayerInformerWidget& Above(const PlayerView& player) {
    return *player.PlayerViewInformer->Object().Get<PlayerInformerWidget>();
  }
};

TEST_F(PlayerViewInformerTest, ShowsEachPlayersName) {
  RunFor(500ms);
  std::vector<std::string> names;
  for (const PlayerView* view : AllOnClient<PlayerView>()) {
    for (const auto* text : Above(*view).Owner().AllBelow<TextRenderer>()) names.push_back(text->Text);
  }
  EXPECT_THAT(names, testing::ElementsAre("Player 1", "Player 2", "Player 3", "Player 4"));
}

TEST_F(PlayerViewInformerTest, ShowsThePerkThatAPlayerAims) {
  PlayerInformerWidget& own = Above(*_self);
  const PlayerInformerPerkArcWidget& curve = *own.PerkArc();
  std::vector<Color> colors;
  for (const auto& perk : AllOnClient<MainHUDAntiCoreProxy>().at(0)->Hud->Perks) {
    perk->Axis = Vector2(0.5f, 0);
    EXPECT_TRUE(curve.Owner().IsActive());
    EXPECT_GT(curve.Area->Owner().Transform().LocalPosition->x, 0.5f);
    colors.push_back(curve.Line->StartColor);
    perk->Axis = Vector2();
    perk->ApplyOrCancel.OnNext(false);
    EXPECT_FALSE(curve.Owner().IsActive());
  }
  EXPECT_NE(colors.at(0), colors.at(1));

  for (const PlayerView* view : AllOnClient<PlayerView>()) {
    if (view->IsCurrent()) continue;
    view->Model->Profile->Input->CurrentActivePerk = 0;
    EXPECT_TRUE(Above(*view).PerkIcon->Owner().IsActive());
    EXPECT_FALSE(Above(*view).PerkArc->Owner().IsActive()) << "others see where the perk will land";
  }
}

TEST_F(PlayerViewInformerTest, ShowsTheAmmunitionOfTheUltimateWeapon) {
  BaseWeapon& minigun = *OnServer().GetUltimateWeapon();
  minigun.Refill(5);
  RunFor(200ms);
  Controls().CurrentWeapon = 1;
  RunFor(200ms);
  EXPECT_EQ(Above(*_self).Clips->ClipsCount, 1);
  EXPECT_FLOAT_EQ(Above(*_self).Clips->FilledClipsCount, 5.0f / float(minigun.MaxAmmo()));

  Controls().IsManualAiming = true;
  Controls().DirectionAxis = Vector2(1, 0);
  std::vector<std::string> said;
  RunUntil([&] {
    for (const auto* message : Above(*_self).Owner().AllBelow<PlayerInformerMessagesView>())
      said.push_back(message->Text->Text);
    return !said.empty();
  });
  EXPECT_THAT(said, testing::ElementsAre("NO BULLETS"));
  RunUntil([&] { return Controls().CurrentWeapon == 0; });  // when their figure has loaded
}

TEST_F(PlayerViewInformerTest, NeedsNoPartOfItsTemplate) {
  const TestLog log;
  const auto pattern = _match.Resources.Library.Find<ObjectTemplate>("prefabs_informers_playerinformer");
  const auto showAll = [this] {
    for (Player* player : AllOnClient<Player>())
      player->Create<PlayerView>([player](PlayerView& it) { it.Model = player; });
    for (const float aim : {0.0f, 0.5f})
      AllOnClient<MainHUDAntiCoreProxy>().at(0)->Hud->Perks[0]->Axis = Vector2(aim, 0);
    Controls().IsAutoAimHeld = true;
    RunFor(300ms);
  };
  pattern->Object().Get<SortingGroup>()->DestroyNow();
  for (Renderer* picture : pattern->Object().AllBelow<Renderer>(true)) picture->DestroyNow();
  showAll();  // with empty widgets
  while (!pattern->Object().Children().empty()) pattern->Object().Children().front()->DestroyNow();
  showAll();  // without widgets
  const PlayerView& last = *AllOnClient<PlayerView>().back();
  EXPECT_THAT(Above(last).Owner().AllBelow<Renderer>(), testing::IsEmpty());
  EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
