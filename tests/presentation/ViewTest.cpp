#include <gtest/gtest.h>

#include <optional>

#include "engine/stage/ObjectTemplate.h"
#include "match/fixtures/Garden.h"
#include "presentation/PooledView.h"
#include "presentation/ShowNew.h"
#include "presentation/ViewManager.h"
#include "presentation/ViewTypes.h"

namespace kelpo {
namespace {

using garden::Firefly;
using garden::Lantern;

std::string Seen;  // written by the views of these tests

// Writes to Seen whatever changes on its lantern.
class LanternView final : public View<Lantern> {
 public:
  Property<Timer*> Fading{this, "Fading"};
  Child<SceneObject> Glow{this, "Post/Glow"};

 private:
  void Rules(ListenerContext& context) override {
    const ViewRules rules(*this, context);
    rules(1, [](const Lantern& it) { return it.IsLit; }).Do(&LanternView::ShowLight);
    rules(2, [](const Lantern& it) { return it.Flared; }).Do([](int by) {
      Seen += std::to_string(by) + ' ';
    });
    rules(3, [](const Lantern& it) { return it.Visitors; }).Do([](const CollectionEvent& event) {
      Seen += event.Change == CollectionChange::Added ? "+ " : "- ";
    });
    rules(4, [](const LanternView& it) { return it.Fading->IsFinished(); }).Do(&LanternView::Fade);
  }
  void ShowLight(bool isLit) {
    Glow->SetActive(isLit);
    Seen += isLit ? "lit " : "dark ";
  }
  void Fade(bool isOver) {
    if (isOver) DestroySelf();
  }
  void OnUpdate() override { Seen += "update "; }
  void OnEnd() override { Seen += "end "; }
};

// A pooled view, reused for fireflies of the same brightness.
class FireflyView final : public PooledView<FireflyView, Firefly, float> {
 public:
  static float KindOf(const Firefly& firefly) { return firefly.Brightness; }

 private:
  void OnStart() override {
    if (Kind < 0) throw std::runtime_error("There is no such light.");
    Seen += "made ";
  }
  void Rules(ListenerContext& context) override {
    const ViewRules rules(*this, context);
    rules(1, [](const Firefly& it) {
      return std::pair(it.Position(), it.IsDead());
    }).Do([](const std::pair<Vector2, bool>& place) {
      if (place.first.x > 9) throw std::runtime_error("It has left the picture.");
      Seen += std::to_string(static_cast<int>(place.first.x)) + ' ';
    });
  }
  void OnUpdate() override { Seen += "update "; }
};

// A lantern's values for a screen, which may outlive the match.
struct LanternOnScreen : ReactiveObject {
  Reactive<bool> IsLit{this, "IsLit"};
  Reactive<float> Brightness{this, "Brightness"};
};

class LanternProxy final : public Entity, public IListener {
 public:
  Property<Lantern*> Model{this, "Model"};
  std::shared_ptr<LanternOnScreen> Screen = std::make_shared<LanternOnScreen>();

  void Rules(ListenerContext& context) override {
    const ViewRules rules(*this, context);
    rules(1, [](const Lantern& it) { return it.IsLit; }).Into(Screen->IsLit);
    rules(2, [](const Lantern& it) { return it.Position().x / 4; }).Into(Screen->Brightness);
  }
};

class GardenView final : public AnyView {
 public:
  Property<ModelPool<FireflyView>*> Fireflies{this, "Fireflies"};

 private:
  void OnStart() override { Fireflies = &Create<ModelPool<FireflyView>>(); }
  void Rules(ListenerContext& context) override {
    ShowNew<LanternView>(context);
    ShowNew<FireflyView>(context, Fireflies);
  }
};

class Templates final : public IAssetSource {
 public:
  Value FindAsset(const std::type_info&, std::string_view name) override {
    if (name != "views_LanternView") return {};
    return Value(std::make_shared<ObjectTemplate>("view", Text));
  }
  std::string Text =
      R"({"Name": "L", "Active": false, "Children": [{"Name": "Post", "Children": [{"Name": "Glow"}]}]})";
};

class ViewTest : public testing::Test {
 protected:
  ViewTest() { Seen.clear(); }
  LanternView& Show(Lantern* lantern) {
    return _garden->Add<LanternView>([&](LanternView& it) { it.Model = lantern; });
  }
  std::string RecordCalls(auto work) {
    Seen.clear();
    work();
    return Seen;
  }
  void Frame() { _stage.RunFrame(16ms); }

  static int Register() {
    AddViews<LanternView, FireflyView, GardenView>();
    Types().Add<LanternProxy>("Test.LanternProxy");
    return 0;
  }

  Stage _stage;
  std::optional<garden::TestGarden> _garden{Register()};
  Templates _templates;
  std::optional<ViewManager> _views{std::in_place, *_garden, _stage, _templates};
};

TEST_F(ViewTest, FollowsItsCurrentModel) {
  auto& first = _garden->Place<Lantern>({0, 0});
  auto& second = _garden->Place<Lantern>({5, 0});
  LanternView& view = Show(&first);
  first.IsLit = true;
  first.Flared.Call(3);
  first.Visitors->Add(&_garden->Place<Firefly>({0, 0}));
  view.Model = &second;
  first.IsLit = false;
  second.Flared.Call(4);
  EXPECT_EQ(Seen, "dark lit 3 + dark - 4 ");
  EXPECT_FALSE(view.Glow->IsActive());
}

TEST_F(ViewTest, IsDestroyedOnceFromEitherSide) {
  auto& lantern = _garden->Place<Lantern>({0, 0});
  auto& other = _garden->Place<Lantern>({0, 0});
  LanternView* const views[] = {&Show(&lantern), &Show(&lantern), &Show(&lantern), &Show(&other)};
  Frame();
  Seen.clear();
  views[0]->Fading->Start(100ms);
  _garden->Run(200ms);
  views[1]->Object().DestroyNow();
  views[2]->DestroySelf();
  _garden->Container.Destroy(&other);
  Frame();
  EXPECT_EQ(Seen, "end end end end ");
  for (const LanternView* view : views) EXPECT_TRUE(view->IsDestroyed() && !view->HasObject());
}

TEST_F(ViewTest, ViewsAreDestroyedBeforeTheirWorld) {
  Show(&_garden->Place<Lantern>({0, 0}));
  EXPECT_EQ(RecordCalls([&] { _views.reset(); }), "end ");
  _garden.reset();
  Frame();
  EXPECT_EQ(_stage.Scenes().size(), 1U);
}

TEST_F(ViewTest, IsReusedForModelsOfItsKind) {
  _garden->Add<GardenView>();
  const auto fly = [&](float brightness, float x) {
    return &_garden->Add<Firefly>([&](Firefly& it) { it.Brightness = brightness, it.Position = {x, 0}; });
  };
  Firefly* firefly = nullptr;
  EXPECT_EQ(RecordCalls([&] { firefly = fly(1, 3), Frame(); }), "made 3 update ");
  EXPECT_EQ(RecordCalls([&] { _garden->Container.Destroy(firefly), Frame(); }), "0 ");
  EXPECT_EQ(RecordCalls([&] { fly(2, 4), Frame(); }), "made 4 update ");
  EXPECT_EQ(RecordCalls([&] { fly(1, 5), Frame(); }), "5 update update ");
}

TEST_F(ViewTest, ScreensMayOutliveTheMatch) {
  auto& lantern = _garden->Place<Lantern>({2, 0});
  const auto screen = _garden->Add<LanternProxy>([&](LanternProxy& it) { it.Model = &lantern; }).Screen;
  lantern.IsLit = true;
  _views.reset(), _garden.reset();
  EXPECT_TRUE(screen->IsLit);
  EXPECT_EQ(screen->Brightness, 0.5f);
}

TEST_F(ViewTest, ExceptionsDontAffectOthers) {
  _garden->Add<GardenView>();
  const auto fly = [&](float brightness) -> Firefly& {
    return _garden->Add<Firefly>([&](Firefly& it) { it.Brightness = brightness; });
  };
  Firefly& firefly = fly(1);
  firefly.Position = {10, 0};
  EXPECT_EQ(RecordCalls([&] { firefly.Position = {2, 0}; }), "2 ");

  _templates.Text = R"({"Name": "L"})";
  EXPECT_THROW(Show(nullptr), std::runtime_error);  // the template lacks "Post/Glow"
  EXPECT_FALSE(_garden->Place<Lantern>({0, 0}).IsDestroyed());
  EXPECT_FALSE(fly(-1).IsDestroyed());
  Frame();
  EXPECT_EQ(_garden->Domain.All<AnyView>().size(), 2U);
}

}  // namespace
}  // namespace kelpo
