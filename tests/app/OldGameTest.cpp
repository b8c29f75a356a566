#include <fmt/format.h>
#include <gmock/gmock.h>

#include <map>
#include <random>
#include <regex>

#include "app/fixtures/WholeGame.h"
#include "engine/input/UserInput.h"
#include "engine/sound/SoundEngine.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// Describes all visible widgets, but not where they are, as lists can be scrolled, and the music.
std::string Look(Stage& stage) {
  std::string look;
  for (const auto& scene : stage.Scenes()) {
    for (const Graphic* it : scene->Root().AllBelow<Graphic>()) {
      const Color color = it->Color->RGBMultiplied(it->Shade);
      look += fmt::format("\n{} {:.2f} {:.2f} {:.2f}", it->Owner().Path(), color.r, color.g, color.b);
      if (const auto* label = dynamic_cast<const Label*>(it)) look += " " + label->Text();
      const auto* picture = dynamic_cast<const Picture*>(it);
      if (picture != nullptr && picture->Sprite() != nullptr) look += " " + picture->Sprite->Name;
    }
  }
  for (const auto& sound : stage.The<SoundEngine>().Sounds()) look += "\n" + sound->Event().Path;
  return std::regex_replace(look, std::regex("\\d\\d:\\d\\d"), "(time)");
}

// Players who have used a menu for a while must see the same as somebody who has just started the game.
// SEED=n gives other taps.
TEST(OldGame, LooksLikeANewOne) {
  WholeGame game;
  game.BeginInMenu();
  std::mt19937 random(unsigned(FromEnvironment("SEED", 1)));
  const auto somewhere = [&random] {  // below the bar with the back button
    const auto x = float(random() % 1280);
    return Vector2{x, float(random() % 590)};
  };
  const auto tap = [&](Vector2 place) {
    if (random() % 2 == 0) return game.Hand.Tap(place);
    auto& input = game.Game().Stage.The<UserInput>();
    input.SetMouse(place);
    input.SetTouch({UserInput::Mouse, TouchPhase::Began, place});
    game.Run(50ms);
    input.SetTouch({UserInput::Mouse, TouchPhase::Ended, place});
    game.Run(50ms);
  };
  const auto use = [&] {
    if (SceneObject* close = game.Hand.FindOrNull("Close")) return tap(Finger::MiddleOf(*close));
    const Vector2 place = somewhere();
    random() % 3 == 0 ? game.Hand.Drag(place, somewhere()) : tap(place);
  };
  const auto lookAt = [&game](const std::string& menu) {
    game.Load();
    game.Run(3s);  // lists glide on for a while
    if (game.Hand.FindOrNull("ItemScreen") != nullptr) game.Hand.Tap("Close");
    game.Game().Stage.The<UserInput>().SetMouse({1, 1});
    game.Run(500ms);
    if (menu == "Arsenal") game.Hand.Tap("Slot");  // shows the same items
    game.Run(1s);
    const std::string look = Look(game.Game().Stage);
    game.Hand.Tap("BackButton");
    game.Run(500ms);
    return look;
  };
  const char* menus[] = {"Arsenal", "Chests", "Location", "Shop", "Skins"};
  std::map<std::string, std::string> looks;
  for (const char* menu : menus) {
    game.Hand.Tap(menu);
    for (int i = 0; i < 30; ++i) use();
    looks[menu] = lookAt(menu);
  }
  game.Restart();
  ASSERT_TRUE(game.RunTo("TitleScreen"));
  game.Run(1s);
  for (const char* menu : menus) {
    game.Hand.Tap(menu);
    EXPECT_EQ(looks[menu], lookAt(menu)) << menu;
  }
}

}  // namespace
}  // namespace kelpo
