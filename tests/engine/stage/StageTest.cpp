#include <gmock/gmock.h>

#include <random>
#include <string>
#include <thread>
#include <vector>

#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using Calls = std::vector<std::string>;

// Records which callbacks are called.
class CallRecorder final : public Component {
 public:
  Calls* Seen = nullptr;

 private:
  void Say(const char* call) {
    if (Seen != nullptr) Seen->emplace_back(call);
  }
  void OnWake() override { Say("wake"); }
  void OnEnable() override { Say("enable"); }
  void OnStart() override { Say("start"); }
  void OnUpdate() override { Say("update"); }
  void OnLateUpdate() override { Say("late update"); }
  void OnFrameEnd() override { Say("frame end"); }
  void OnDrawn() override { Say("drawn"); }
  void OnDisable() override { Say("disable"); }
  void OnDestroy() override { Say("destroy"); }
  void OnPause() override { Say("pause"); }
};

TEST(Stage, CallsComponentsInOrder) {
  Calls calls;
  Stage stage;
  SceneObject& object = stage.Add("Object");
  object.SetActive(false);
  object.Add<CallRecorder>().Seen = &calls;
  stage.RunFrame(100ms);
  EXPECT_THAT(calls, ElementsAre());

  object.SetActive(true);
  EXPECT_THAT(calls, ElementsAre("wake", "enable"));

  calls.clear();
  stage.Every(FrameStep::Animation, [&] { calls.emplace_back("animation"); });
  stage.RunFrame(100ms);
  EXPECT_THAT(calls, ElementsAre("start", "update", "late update", "animation", "frame end", "drawn"));

  calls.clear();
  stage.Notify(AppChange::Paused);
  object.Get<CallRecorder>()->SetEnabled(false);
  stage.Notify(AppChange::Paused);
  object.Get<CallRecorder>()->SetEnabled(true);
  object.Destroy();
  object.Destroy();
  EXPECT_THAT(calls, ElementsAre("pause", "disable", "enable"));

  calls.clear();
  const Handle<SceneObject> handle(&object);
  stage.RunFrame(100ms);
  EXPECT_THAT(calls, ElementsAre("update", "late update", "animation", "frame end", "disable", "destroy"));
  EXPECT_FALSE(handle);
  EXPECT_THROW(handle->Name(), ObjectGone);
}

class ThrowingComponent final : public Component {
  void OnUpdate() override { throw std::runtime_error("It is broken."); }
};

TEST(Stage, ContinuesAfterExceptions) {
  Calls calls;
  Stage stage;
  stage.Add("A").AddChild("B").Add<ThrowingComponent>();
  stage.Add("C").Add<CallRecorder>().Seen = &calls;
  const TestLog log;
  stage.RunFrame(1ms);
  EXPECT_THAT(log.Lines(), ElementsAre("Error Component: ThrowingComponent of A/B failed. (It is broken.)"));
  EXPECT_THAT(calls, testing::Contains("update"));
}

TEST(Stage, RunsPostedWork) {
  Stage stage;
  int sum = 0;
  std::thread([&] { stage.Post([&] { ++sum; }); }).join();
  EXPECT_EQ(sum, 0);
  stage.RunFrame(1ms);
  stage.RunFrame(1ms);
  EXPECT_EQ(sum, 1);
}

TEST(Stage, AddsAndUnloadsScenes) {
  Stage stage;
  Scene& menu = stage.AddScene("Menu");
  const Handle<SceneObject> button(&menu.Add("Button"));
  stage.SetActiveScene(menu);
  EXPECT_EQ(&stage.Add("Label").Scene(), &menu);

  stage.UnloadScene(menu);
  EXPECT_TRUE(button);
  stage.RunFrame(1ms);
  EXPECT_FALSE(button);
  EXPECT_EQ(stage.FindScene("Menu"), nullptr);
  EXPECT_EQ(stage.ActiveScene().Name(), "Main");
}

// Counts up every half second once Begin was called.
class Blinker final : public Component {
 public:
  int Blinks = 0;
  void Begin() {
    Run([this]() -> Coroutine {
      for (;;) {
        ++Blinks;
        co_yield 0.5f;
      }
    });
  }
};

TEST(Stage, CoroutinesEndWhenTheirObjectIsDeactivated) {
  Stage stage;
  SceneObject& object = stage.Add("Lamp");
  auto& blinker = object.Add<Blinker>();
  blinker.Begin();
  for (int i = 0; i < 10; ++i) stage.RunFrame(100ms);
  EXPECT_EQ(blinker.Blinks, 3);

  object.SetActive(false);
  object.SetActive(true);
  for (int i = 0; i < 10; ++i) stage.RunFrame(100ms);
  EXPECT_EQ(blinker.Blinks, 3);
}

// In each of its callbacks it does something random to any object on the stage, itself included.
class RandomActor final : public Component {
 public:
  struct World {
    std::mt19937 Random;
    std::vector<Handle<SceneObject>> Objects;
    int Living = 0;
    int Depth = 0;
    Handle<SceneObject> Any() { return Objects.empty() ? nullptr : Objects[Random() % Objects.size()]; }
  };
  static inline World* world = nullptr;

  Field<Handle<SceneObject>> Friend{this, "Friend", nullptr, &RandomActor::Act};
  ComponentEvent<int> Acted{this, "Acted"};

 private:
  bool _isOn = false;
  bool _isStarted = false;

  void OnWake() override {
    ++world->Living;
    Act();
  }
  void OnEnable() override {
    EXPECT_FALSE(std::exchange(_isOn, true));
    Act();
  }
  void OnStart() override {
    EXPECT_FALSE(std::exchange(_isStarted, true));
    Act();
  }
  void OnUpdate() override {
    EXPECT_TRUE(_isOn && _isStarted);
    if (world->Random() % 8 == 0) Act();
  }
  void OnDrawn() override { EXPECT_TRUE(_isOn && _isStarted); }
  void OnDisable() override {
    EXPECT_TRUE(std::exchange(_isOn, false));
    Act();
  }
  void OnDestroy() override {
    EXPECT_FALSE(_isOn);
    --world->Living;
    Act();
  }

  void Act() {
    if (world->Depth > 20) return;
    ++world->Depth;
    try {
      ActOn(world->Any());
    } catch (const std::exception&) {  // such as for moving an object below itself
    }
    --world->Depth;
  }

  void ActOn(Handle<SceneObject> any) {
    if (!any) any = &Owner();
    switch (world->Random() % 14) {
      case 0:
        return any->Destroy();
      case 1:
        return any->DestroyNow();
      case 2:
        return any->SetActive(!any->IsActive());
      case 3:
        return any->SetParent(world->Any().Get());
      case 4:
        return any->SetSiblingIndex(static_cast<int>(world->Random() % 5));
      case 5:
        return SetEnabled(!IsEnabled());
      case 6:
        return DestroyNow();
      case 7:
        return Destroy();
      case 8:
        Run([](RandomActor* self) -> Coroutine {
          co_yield 0;
          self->Act();
        }(this));
        return;
      case 9:
        Friend = any;
        return;
      case 10:
        if (auto* other = any->Get<RandomActor>()) other->Acted.Listen(this, [this](int) { Act(); });
        return;
      case 11:
        return Acted(3);
      default:
        Multiply(*any);
    }
  }

  static void Multiply(SceneObject& parent) {
    if (world->Living > 60) return;
    SceneObject& child =
        world->Random() % 2 == 0 ? parent.AddChild("Child") : parent.Clone(parent.Scene().Root());
    world->Objects.emplace_back(&child);
    child.Add<RandomActor>();
  }
};

TEST(Stage, SurvivesAnyActionInAnyCallback) {
  for (unsigned seed = 0; seed < 40; ++seed) {
    RandomActor::World world{std::mt19937(seed), {}, 0, 0};
    RandomActor::world = &world;
    {
      Stage stage;
      for (int frame = 0; frame < 100; ++frame) {
        if (world.Living < 10) {
          SceneObject& object = stage.Add("Object");
          world.Objects.emplace_back(&object);
          object.Add<RandomActor>();
        }
        stage.RunFrame(50ms);
        std::erase_if(world.Objects, [](const auto& object) { return !object; });
      }
      world.Depth = 100;  // no more random actions
    }
    EXPECT_EQ(world.Living, 0) << "seed " << seed;
  }
}

}  // namespace
}  // namespace kelpo
