#include <fmt/format.h>
#include <gtest/gtest.h>

#include <random>

#include "app/fixtures/MenuGame.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/stage/RectTransform.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "machine/Files.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// A client may get any templates from a server. This removes or renames parts of them at random, then uses
// the menus and plays a match and the tutorial. It only checks that the game doesn't crash or hang. SEED=n
// repeats the changes that were printed last.
class RandomTemplates : public testing::TestWithParam<int> {
 protected:
  std::size_t Random(std::size_t count) { return _random() % count; }

  void ChangeTemplates() {
    AssetLibrary names(EngineAssetTypes(), 0);
    for (const char* bundle : {PROGRAM_BUNDLE, RESOURCES "/master/standalonelinux/base.default"}) {
      for (const std::string& name : names.Open(ReadBytes(bundle), bundle)->Assets()) {
        if (!name.ends_with(".template.json") || Random(4) != 0) continue;
        if (name.starts_with("views_GameCamera")) continue;  // without a camera, no match begins
        const auto found = _game.Display.Resources.Library.Find<ObjectTemplate>(name);
        if (found != nullptr) ChangePart(found->Object());
      }
    }
  }

  void TapAnyButton() {
    std::vector<SceneObject*> buttons;
    for (const auto& scene : _game.Stage.Scenes()) {
      for (const Button* button : scene->Root().AllBelow<Button>()) {
        SceneObject& object = button->Owner();
        if (object.RectTransform() != nullptr && NextAbove<Canvas>(&object) != nullptr)
          buttons.push_back(&object);
      }
    }
    if (!buttons.empty()) _game.Hand.Tap(Finger::MiddleOf(*buttons[Random(buttons.size())]));
    _game.Run(200ms);
  }

  void Visit(RoomTypeCode room, TimeSpan time = 15s) {
    _game.Rooms.RoomJoin(room);
    _game.Run(time);
    _game.Look();  // draws the picture
  }

 private:
  void ChangePart(const SceneObject& top) {
    const std::vector<Component*> parts = top.AllBelow<Component>(true);
    Component& part = *parts[Random(parts.size())];
    SceneObject& object = part.Owner();
    if (&part != &object.Transform()) {
      fmt::print("{} without {}\n", object.Path(), part.Type().Name());
      part.DestroyNow();
    } else if (&object != &top) {
      const bool isRenamed = Random(2) == 0;
      fmt::print("{} {}\n", isRenamed ? "another name for" : "no", object.Path());
      isRenamed ? object.SetName("Other") : object.DestroyNow();
    }
    std::fflush(stdout);
  }

  std::mt19937 _random{unsigned(GetParam())};

 protected:
  MenuGame _game;
};

TEST_P(RandomTemplates, NeverCrashTheGame) {
  fmt::print("SEED={}\n", GetParam());
  ChangeTemplates();
  Visit(RoomTypeCode::Meta);
  for (int taps = 0; taps < 30; ++taps) TapAnyButton();
  Visit(RoomTypeCode::MatchMaking, 45s);  // a match begins after 15 s
  Visit(RoomTypeCode::Tutorial);
}

const int First = FromEnvironment("SEED", 1);
INSTANTIATE_TEST_SUITE_P(Seeds, RandomTemplates, testing::Range(First, First + Times(3)));

}  // namespace
}  // namespace kelpo
