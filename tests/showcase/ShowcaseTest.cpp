#include <gtest/gtest.h>

#include "engine/Application.h"
#include "engine/input/UserInput.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "engine/picture/TextRenderer.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextField.h"
#include "showcase/Hero.h"
#include "showcase/Playground.h"
#include "showcase/Showcase.h"
#include "showcase/Zombie.h"

namespace kelpo {

// The arena as it is played, without a window.
class ShowcaseTest : public testing::Test {
 protected:
  void Run(float seconds) {
    for (float time = 0; time < seconds - 0.01f; time += 0.05f) {
      _application.Screen().Show();  // the last frame can be read until the next one begins
      _stage.RunFrame(50ms);
    }
  }
  void Key(const char* key, bool isHeld) { _stage.The<UserInput>().SetKey(key, isHeld); }
  void Tap(const char* widget) {
    SceneObject* object = nullptr;
    for (const auto& top : _stage.ActiveScene().Root().Children()) {
      if (object == nullptr) object = top->FindBelow(widget);
    }
    ASSERT_NE(object, nullptr) << widget;
    const auto middle =
        static_cast<Vector2>(object->Transform().ToWorld().Point(object->RectTransform()->Area().Center()));
    const Vector2 pixel = middle / 3 + Vector2{320, 180};  // the canvas is three times as large
    _stage.The<UserInput>().SetTouch({1, TouchPhase::Began, pixel});
    _stage.The<UserInput>().SetTouch({1, TouchPhase::Ended, pixel});
    Run(0.1f);
  }

  Hero& TheHero() { return *_stage.The<Playground>().Player; }
  Vector2 Place() { return TheHero().Owner().Transform().FlatPosition(); }

  // How many pixels of the hero's head are as yellow as his cap.
  int CountYellowOnHead() {
    const Image picture = _application.Screen().Read();
    const Camera& camera = *_stage.The<Painter>().MainCamera();
    const Vector2 low = camera.ToScreen(Place() + Vector2{-0.4f, 0.55f});
    const Vector2 high = camera.ToScreen(Place() + Vector2{0.4f, 1.15f});
    int count = 0;
    for (int y = static_cast<int>(low.y); y < static_cast<int>(high.y); ++y) {
      for (int x = static_cast<int>(low.x); x < static_cast<int>(high.x); ++x) {
        const Pixel& pixel = picture.At(x, picture.Height() - 1 - y);
        count += pixel.Red > 100 && pixel.Red > 2 * pixel.Blue;
      }
    }
    return count;
  }

  Application _application{"test", 640, 360, true};
  Stage& _stage = _application.TheStage();
  Showcase _showcase{_stage, SHOWCASE_BUNDLE};
};

TEST_F(ShowcaseTest, CanBePlayed) {
  Run(1);
  for (const auto& zombie : _stage.The<Playground>().Zombies) zombie->Owner().Destroy();  // some are yellow
  Run(0.1f);
  EXPECT_GT(CountYellowOnHead(), 40);

  const Vector2 start = Place();
  Key("D", true);
  Run(1);
  Key("D", false);
  Run(0.5f);
  EXPECT_NEAR(Place().x, start.x + 2.4f, 0.2f);
  EXPECT_NEAR(Place().y, start.y, 0.2f);
  EXPECT_GT(CountYellowOnHead(), 40) << "the camera didn't follow";

  Tap("Robot");
  Run(0.2f);
  EXPECT_LT(CountYellowOnHead(), 20);

  Tap("Field");
  _stage.The<UserInput>().Type("Ada D");
  Key("D", true);  // is a letter now
  Run(0.2f);
  Key("D", false);
  EXPECT_EQ(TheHero().Owner().FindBelow("Title")->Get<TextRenderer>()->Text(), "Ada D");
  EXPECT_NEAR(Place().x, start.x + 2.4f, 0.2f);
}

}  // namespace kelpo
