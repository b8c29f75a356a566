#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/EngineComponents.h"
#include "engine/binding/Bindings.h"
#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/VirtualJoystick.h"
#include "support/TestLog.h"
#include "ui/CollectionBinding.h"
#include "ui/Command.h"
#include "ui/GameObjectGroupActivationController.h"
#include "ui/UIManager.h"
#include "ui/ViewBase.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

class SlotModel final : public ModelBase {
 public:
  Reactive<std::string> Name{this, "Name"};
  Reactive<int> Rating{this, "Rating"};
  Reactive<bool> IsPlaceholder{this, "IsPlaceholder", true};
};

class SlotViewModel final : public ViewModelBase<SlotModel> {
 public:
  using ViewModelBase::ViewModelBase;
  Computed<std::string> RatingValue{this, "RatingValue", [this] { return std::to_string(Model->Rating); }};
  Computed<std::string> PlayerItemGroups{this, "PlayerItemGroups",
                                         [this] { return Model->IsPlaceholder ? "Loader" : "PlayerInfo"; }};
  static inline std::vector<std::string> Said;

 private:
  void OnInitialize() override { Said.push_back("+" + Model->Name()); }
  void OnDispose() override { Said.push_back("-" + Model->Name()); }
};

class QueueModel final : public ModelBase {
 public:
  ModelCollection<SlotModel> Players;
  Reactive<bool> IsMatchStarting{this, "IsMatchStarting"};
  Reactive<bool> IsSoundEnable{this, "IsSoundEnable", true};
  int Cancelled = 0;

  SlotModel& Come(const std::string& name, int rating) {
    return Players.AddNew(
        [&](SlotModel& it) { it.Name = name, it.Rating = rating, it.IsPlaceholder = false; });
  }

 private:
  void OnDispose() override { Players.Dispose(); }
};

class QueueViewModel final : public ViewModelBase<QueueModel> {
 public:
  using ViewModelBase::ViewModelBase;
  ViewModelCollection<SlotViewModel> Players{this, "Players"};
  Computed<bool> IsCloseButtonAvailable{this, "IsCloseButtonAvailable",
                                        [this] { return !Model->IsMatchStarting; }};
  Command CloseButtonClickHandler{this, "CloseButtonClickHandler", [this] { ++Model->Cancelled; }};

 private:
  void OnInitialize() override { Players.Bind(Model->Players).AddTo(Alive); }
};

constexpr const char* Queue = R"({
  "Name": "Queue",
  "Children": [
    {"Name": "Close", "Active": "{IsCloseButtonAvailable}", "Components": [
      {"Type": "Button", "Clicked": "{CloseButtonClickHandler}", "IsInteractable": "{IsMatchStarting|BoolInversion}"}]},
    {"Name": "Sound", "Components": [{"Type": "Toggle", "IsChecked": "{IsSoundEnable}", "Changed": "{IsSoundEnable}"}]},
    {"Name": "Players", "Components": [{"Type": "CollectionBinding", "Items": "{Players}", "Templates": ["Slot"]}],
     "Children": [{"Name": "Slot", "Active": false, "Components": [
       {"Type": "GameObjectGroupActivationController", "CurrentGroupId": "{PlayerItemGroups}"},
       {"Type": "Label", "Text": "{RatingValue}"}],
      "Children": [{"Name": "Loader"}, {"Name": "PlayerInfo", "Components": [
        {"Type": "Label", "Text": "{Name}"},
        {"Type": "Toggle", "IsChecked": "{QueueViewModel.IsSoundEnable}"}]}]}]}
  ]
})";

class Templates final : public IAssetSource {
 public:
  Value FindAsset(const std::type_info&, std::string_view name) override {
    const auto found = Texts.find(std::string(name));
    if (found == Texts.end()) return {};
    return Value(std::make_shared<ObjectTemplate>(found->first, found->second, this));
  }
  std::map<std::string, std::string> Texts;
};

class BindingTest : public testing::Test {
 protected:
  BindingTest() {
    RegisterEngineComponents();
    ComponentType::Register<CollectionBinding, Template, GameObjectGroupActivationController, DataSource>();
    SlotViewModel::Said.clear();
    _templates.Texts["queue"] = Queue;
    _screens.Add<QueueViewModel>(
        "queue", [] { return std::make_shared<QueueViewModel>(std::make_shared<QueueModel>()); });
  }
  SceneObject* Find(const std::string& path) { return _stage.ActiveScene().Root().Find(path); }
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const auto& slot : Find("Queue/Players")->Children()) {
      if (slot->IsActive()) names.push_back(slot->Find("PlayerInfo")->Get<Label>()->Text);
    }
    return names;
  }

  TestLog _log;
  Stage _stage;
  Templates _templates;
  UIManager _screens{_stage.ActiveScene(), _templates};
};

TEST_F(BindingTest, AScreenIsItsTemplate) {
  const auto model = _screens.ShowView<QueueViewModel>();
  ASSERT_NE(model, nullptr);
  model->Come("Ada", 7);
  SlotModel& bob = model->Come("Bob", 8);
  EXPECT_THAT(Names(), ElementsAre("Ada", "Bob"));
  bob.Name = "Eve", bob.Rating = 9;
  EXPECT_THAT(Names(), ElementsAre("Ada", "Eve"));
  EXPECT_EQ(Find("Queue/Players")->Children()[1]->Get<Label>()->Text(), "9");
  EXPECT_FALSE(Find("Queue/Players")->Children()[1]->Find("Loader")->IsActive());

  EXPECT_TRUE(Find("Queue/Close")->IsActive());
  Find("Queue/Close")->Get<Button>()->Clicked();
  EXPECT_EQ(model->Cancelled, 1);
  model->IsMatchStarting = true;
  EXPECT_FALSE(Find("Queue/Close")->IsActive());

  Find("Queue/Sound")->Get<Toggle>()->IsChecked = false;
  EXPECT_FALSE(model->IsSoundEnable);
  EXPECT_FALSE(Find("Queue/Players")->Children()[0]->Find("PlayerInfo")->Get<Toggle>()->IsChecked);

  bob.IsPlaceholder = true;
  EXPECT_TRUE(Find("Queue/Players")->Children()[1]->Find("Loader")->IsActive());
  for (const auto& line : _log.Lines()) ADD_FAILURE() << line;
}

class QueueView final : public ViewBase<QueueViewModel> {
  void OnEnable() override { ViewModel().Model->Come("Guest", 1); }
};

TEST_F(BindingTest, AViewMayDoWhatATemplateCant) {
  ComponentType::Register<QueueView>();
  _templates.Texts["queue"] = R"({"Name": "Queue", "Components": [{"Type": "QueueView"}]})";
  EXPECT_EQ(_screens.ShowView<QueueViewModel>()->Players.Count(), 1);
}

TEST_F(BindingTest, CoveredScreensComeBack) {
  const auto below = _screens.ShowView<QueueViewModel>();
  below->Come("Ada", 1);
  const auto above = _screens.ShowView<QueueViewModel>();
  _stage.RunFrame(16ms);
  above->Come("Bob", 2);
  EXPECT_THAT(Names(), ElementsAre("Bob"));
  EXPECT_FALSE(below->IsInitialized);
  above->Dispose();
  _stage.RunFrame(16ms);
  EXPECT_TRUE(below->IsInitialized);
  below->Come("Cyd", 3);
  EXPECT_THAT(Names(), ElementsAre("Cyd"));
  _screens.PopView();
  _stage.RunFrame(16ms);
  EXPECT_EQ(Find("Queue"), nullptr);
  EXPECT_THAT(SlotViewModel::Said, ElementsAre("+Ada", "-Ada", "+Bob", "-Bob", "+Cyd", "-Cyd"));
  for (const auto& line : _log.Lines()) ADD_FAILURE() << line;
}

TEST_F(BindingTest, AScreenClosedWhileCoveredStaysAway) {
  const auto below = _screens.ShowView<QueueViewModel>();
  const auto starting = _screens.ShowView<QueueViewModel>();
  const auto above = _screens.ShowView<QueueViewModel>();
  starting->Dispose();
  above->Dispose();
  EXPECT_TRUE(below->IsInitialized && !starting->IsInitialized && !above->IsInitialized);
}

TEST_F(BindingTest, OneTemplateGrowsOutOfAnother) {
  _templates.Texts["button"] = R"({"Name": "Button", "Components": [{"Type": "Button"}],
    "Children": [{"Name": "Text", "Components": [{"Type": "Label", "FontSize": 40, "Text": "?"}]}]})";
  _templates.Texts["queue"] = R"({"Name": "Queue", "Children": [{"Name": "Close", "Like": "button",
    "Components": [{"Type": "Button", "Clicked": "{CloseButtonClickHandler}"}],
    "Children": [{"Name": "Text", "Components": [{"Type": "Label", "Text": "Leave"}]}]}]})";
  const auto model = _screens.ShowView<QueueViewModel>();
  const auto* label = Find("Queue/Close/Text")->Get<Label>();
  EXPECT_EQ(label->Text() + std::to_string(int(label->FontSize)), "Leave40");
  Find("Queue/Close")->Get<Button>()->Clicked();
  EXPECT_EQ(model->Cancelled, 1);
}

class Thing : public ModelBase {
 public:
  Reactive<std::string> Name{this, "Name"};
  Reactive<Vector2> Way{this, "Way"};
  Reactive<bool> IsHeld{this, "IsHeld"};
  Reactive<std::shared_ptr<ReactiveObject>> Chosen{this, "Chosen"};
  ModelCollection<Thing> Parts;
};
class ThingViewModel : public ViewModelBase<Thing> {
 public:
  explicit ThingViewModel(std::shared_ptr<Thing> model) : ViewModelBase(std::move(model)) {}
  ViewModelCollection<ThingViewModel> Parts{this, "Parts"};
  Reactive<int> Place{this, "Place"};

 private:
  void OnInitialize() override { Parts.Bind(Model->Parts, Make).AddTo(Alive); }
  static std::shared_ptr<ThingViewModel> Make(std::shared_ptr<Thing> model);
};
class RareThingViewModel final : public ThingViewModel {
 public:
  using ThingViewModel::ThingViewModel;
};
std::shared_ptr<ThingViewModel> ThingViewModel::Make(std::shared_ptr<Thing> model) {
  if (model->Name->starts_with('!')) return std::make_shared<RareThingViewModel>(model);
  return std::make_shared<ThingViewModel>(model);
}

std::string Texts(const SceneObject& object) {
  std::string text;
  const auto* label = object.Get<Label>();
  if (label != nullptr) text = label->Text;
  for (const auto& child : object.Children()) {
    if (child->IsActive()) text += "(" + Texts(*child) + ")";
  }
  return text;
}

TEST_F(BindingTest, ListsStandInListsAndChooseTheirPatterns) {
  _templates.Texts["things"] = R"({"Name": "Things", "Components": [
      {"Type": "CollectionBinding", "Items": "{Parts}", "Templates": ["Box"]}], "Children": [
    {"Name": "Box", "Active": false, "Components": [{"Type": "Label", "Text": "{Name}"},
      {"Type": "CollectionBinding", "Items": "{Parts}", "Templates": ["Rare", "Part"]}], "Children": [
      {"Name": "Rare", "Components": [{"Type": "Template", "ViewModelTypeName": "RareThingViewModel"}, {"Type": "Label", "Text": "rare"}]},
      {"Name": "Part", "Components": [{"Type": "Label", "Text": "{Name}"}]}]}]})";
  _screens.Add<ThingViewModel>("things",
                               [] { return std::make_shared<ThingViewModel>(std::make_shared<Thing>()); });
  const auto top = _screens.ShowView<ThingViewModel>();
  const auto add = [](Thing& to, const char* name) -> Thing& {
    return to.Parts.AddNew([&](Thing& it) { it.Name = name; });
  };
  Thing& one = add(*top, "1");
  Thing& two = add(*top, "2");
  add(one, "a"), add(one, "!"), add(two, "b");
  EXPECT_EQ(Texts(*Find("Things")), "(1(a)(rare))(2(b))");
  one.Parts.Remove(*one.Parts[0]);
  add(one, "c"), add(one, "d");
  top->Parts.Remove(two);
  add(add(*top, "3"), "e");
  EXPECT_EQ(Texts(*Find("Things")), "(1(rare)(c)(d))(3(e))");
  for (const auto& line : _log.Lines()) ADD_FAILURE() << line;
}

TEST_F(BindingTest, AWidgetWritesAndAPartIsOffered) {
  _templates.Texts["things"] = R"({"Name": "Things", "Children": [
    {"Name": "Stick", "Components": [{"Type": "VirtualJoystick", "Background": "Ring", "Grip": "Ring", "AxisEvent": "{Way}",
       "HoldDeadZoneEvent": "{IsHeld}"}], "Children": [{"Name": "Ring", "Components": [{"Type": "RectTransform"}]}]},
    {"Name": "Chosen", "Components": [{"Type": "DataSource", "Source": "{Chosen}"}], "Children": [
       {"Name": "Name", "Components": [{"Type": "Label", "Text": "{Name}"}]}]}]})";
  _screens.Add<ThingViewModel>("things",
                               [] { return std::make_shared<ThingViewModel>(std::make_shared<Thing>()); });
  const auto top = _screens.ShowView<ThingViewModel>();
  auto* stick = Find("Things/Stick")->Get<VirtualJoystick>();
  stick->AxisEvent({0.5f, 0}), stick->HoldDeadZoneEvent(true);
  EXPECT_TRUE(top->Way() == Vector2(0.5f, 0) && top->IsHeld);
  for (const char* name : {"x", "y"}) {
    const auto part = std::make_shared<Thing>();
    part->Name = name;
    top->Chosen = part;
    EXPECT_EQ(Texts(*Find("Things/Chosen")), std::string("(") + name + ")");
  }
  top->Chosen = nullptr;
  for (const auto& line : _log.Lines()) ADD_FAILURE() << line;
}

class Counting final : public ModelBase {
 public:
  explicit Counting(ICoroutineManager& routines) : _routines(routines) {}
  Reactive<int> Seconds{this, "Seconds"};

 private:
  void OnInitialize() override { Run(_routines, Count()); }
  Coroutine Count() {
    while (true) {
      co_yield 1.0f;
      Seconds = Seconds + 1;
      if (Seconds == 3) Dispose();
    }
  }
  ICoroutineManager& _routines;
};

TEST_F(BindingTest, TimedWorkEndsWithItsLife) {
  const auto counting = std::make_shared<Counting>(_stage.Routines());
  counting->Initialize();
  for (int i = 0; i < 6; ++i) _stage.RunFrame(1s);
  EXPECT_EQ(counting->Seconds, 3);
}

class AllKinds final : public ModelBase {
 public:
  Reactive<int> Number{this, "Number", 1};
  Reactive<float> Part{this, "Part", 0.5f};
  Reactive<Vector2> Place{this, "Place", {200, -100}};
  Reactive<Vector3> Turn{this, "Turn", {0, 270, 0}};
  Reactive<Color> Tint{this, "Tint", {1, 0, 0, 0.4f}};
  Reactive<std::vector<std::string>> Groups{this, "Groups", {"A", "C"}};
  Reactive<std::shared_ptr<const Sprite>> Icon{this, "Icon", Sprite::Whole(Texture::White())};
  Reactive<std::shared_ptr<const SkeletonData>> Figure{this, "Figure", std::make_shared<SkeletonData>()};
};

TEST_F(BindingTest, CarriesEveryKindOfValue) {
  _templates.Texts["kinds"] = R"({"Name": "Kinds", "Components": [
      {"Type": "RectTransform", "AnchoredPosition": "{Place}"}, {"Type": "Transform", "LocalAngles": "{Turn}"},
      {"Type": "Picture", "Sprite": "{Icon}", "FillAmount": "{Part}", "Color": "{Tint}"},
      {"Type": "SkeletonAnimation", "Data": "{Figure}"},
      {"Type": "Dropdown", "Options": "{Groups}", "Selected": "{Number}", "SelectionChanged": "{Number}"},
      {"Type": "GameObjectGroupActivationController", "CurrentGroupIds": "{Groups}"}],
    "Children": [{"Name": "A"}, {"Name": "B"}, {"Name": "C"}]})";
  _screens.Add<ViewModelBase<AllKinds>>(
      "kinds", [] { return std::make_shared<ViewModelBase<AllKinds>>(std::make_shared<AllKinds>()); });
  const auto model = _screens.ShowView<ViewModelBase<AllKinds>>();
  const SceneObject& object = *Find("Kinds");
  const auto& picture = *object.Get<Picture>();
  EXPECT_EQ(object.RectTransform()->AnchoredPosition(), model->Place());
  EXPECT_EQ(object.Transform().LocalAngles(), model->Turn());
  EXPECT_TRUE(picture.Sprite() == model->Icon() && picture.FillAmount == 0.5f && picture.Color->a == 0.4f);
  EXPECT_EQ(object.Get<SkeletonAnimation>()->Data(), model->Figure());
  EXPECT_EQ(Texts(object), "()()");
  Find("Kinds")->Get<Dropdown>()->Selected = 0;
  _stage.RunFrame(16ms);
  EXPECT_EQ(model->Number, 0);
  for (const auto& line : _log.Lines()) ADD_FAILURE() << line;
}

TEST_F(BindingTest, SaysWhatIsWrong) {
  _templates.Texts["queue"] = R"({"Name": "Queue", "Components": [
    {"Type": "Label", "Text": "{Titel}", "FontSize": "{IsSoundEnable}", "Color": "{IsSoundEnable|BoolToColor #FF0000 #000000}"}]})";
  _screens.ShowView<QueueViewModel>();
  EXPECT_EQ(Find("Queue")->Get<Label>()->Color->r, 1);
  for (const auto& line : _log.Lines()) std::puts(line.c_str());
  EXPECT_EQ(_log.Lines().size(), 2u);
}

}  // namespace
}  // namespace kelpo
