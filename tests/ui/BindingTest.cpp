#include "engine/binding/Bindings.h"
#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/VirtualJoystick.h"
#include "ui/ViewBase.h"
#include "ui/fixtures/QueueScreen.h"
#include "ui/fixtures/ScreenTest.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class BindingTest : public ScreenTest {
 protected:
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const auto& slot : Find("Queue/Players")->Children()) {
      if (slot->IsActive()) names.push_back(slot->Find("PlayerInfo")->Get<Label>()->Text);
    }
    return names;
  }
};

TEST_F(BindingTest, BindsATemplateToItsViewModel) {
  const auto model = Show<QueueViewModel>(QueueTemplate);
  ASSERT_NE(model, nullptr);
  model->AddPlayer("Ada", 7);
  SlotModel& bob = model->AddPlayer("Bob", 8);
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
  bob.Dispose();
  EXPECT_THAT(Names(), ElementsAre("Ada"));
}

class QueueView final : public ViewBase<QueueViewModel> {
  void OnEnable() override { ViewModel().Model->AddPlayer("Guest", 1); }
};

TEST_F(BindingTest, ViewsAccessTheirViewModel) {
  ComponentType::Register<QueueView>();
  const auto model = Show<QueueViewModel>(R"({"Name": "Queue", "Components": [{"Type": "QueueView"}]})");
  EXPECT_EQ(model->Players.Count(), 1);
}

TEST_F(BindingTest, TemplatesExtendOthers) {
  Templates.Texts["button"] = R"({"Name": "Button", "Components": [{"Type": "Button"}],
    "Children": [{"Name": "Text", "Components": [{"Type": "Label", "FontSize": 40, "Text": "?"}]}]})";
  const auto model =
      Show<QueueViewModel>(R"({"Name": "Queue", "Children": [{"Name": "Close", "Like": "button",
    "Components": [{"Type": "Button", "Clicked": "{CloseButtonClickHandler}"}],
    "Children": [{"Name": "Text", "Components": [{"Type": "Label", "Text": "Leave"}]}]}]})");
  const auto* label = Find("Queue/Close/Text")->Get<Label>();
  EXPECT_EQ(label->Text() + std::to_string(int(label->FontSize)), "Leave40");
  Find("Queue/Close")->Get<Button>()->Clicked();
  EXPECT_EQ(model->Cancelled, 1);
}

TEST_F(BindingTest, TemplatesChangeWhenAnObjectOfAnotherIsActive) {
  Templates.Texts["slot"] = R"({"Name": "Slot", "Children": [
    {"Name": "Badge", "Active": "{IsSoundEnable}"}, {"Name": "Key", "Active": "{IsSoundEnable}"}]})";
  const auto model = Show<QueueViewModel>(R"({"Name": "Queue", "Children": [{"Name": "Own", "Like": "slot",
    "Children": [{"Name": "Badge", "Active": "{IsMatchStarting}"}, {"Name": "Key", "Active": false}]}]})");
  EXPECT_FALSE(Find("Queue/Own/Badge")->IsActive());
  EXPECT_FALSE(Find("Queue/Own/Key")->IsActive());
  model->IsMatchStarting = true;
  model->IsSoundEnable = false;
  EXPECT_TRUE(Find("Queue/Own/Badge")->IsActive());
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
class RareThingViewModel : public ThingViewModel {
 public:
  using ThingViewModel::ThingViewModel;
};
class VeryRareThingViewModel final : public RareThingViewModel {
 public:
  using RareThingViewModel::RareThingViewModel;
};
class BrokenThingViewModel final : public ThingViewModel {
 public:
  using ThingViewModel::ThingViewModel;

 private:
  void OnInitialize() override { throw std::runtime_error("It is broken."); }
};
std::shared_ptr<ThingViewModel> ThingViewModel::Make(std::shared_ptr<Thing> model) {
  if (model->Name->starts_with('?')) return std::make_shared<BrokenThingViewModel>(model);
  if (model->Name->starts_with('!')) return std::make_shared<VeryRareThingViewModel>(model);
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

TEST_F(BindingTest, ListsCanBeNestedAndChoosePatterns) {
  const auto top = Show<ThingViewModel>(R"({"Name": "Things", "Components": [
      {"Type": "CollectionBinding", "Items": "{Parts}", "Templates": ["Box"]}], "Children": [
    {"Name": "Box", "Active": false, "Components": [{"Type": "Label", "Text": "{Name}"},
      {"Type": "CollectionBinding", "Items": "{Parts}", "Templates": ["Rare", "Part"]}], "Children": [
      {"Name": "Rare", "Components": [{"Type": "Template", "ViewModelTypeName": "RareThingViewModel"}, {"Type": "Label", "Text": "rare"}]},
      {"Name": "Part", "Components": [{"Type": "Label", "Text": "{Name}"}]}]}]})");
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

  one.Dispose();
  Show<QueueViewModel>(QueueTemplate)->Dispose();  // covers the list for a moment
  EXPECT_EQ(Texts(*Find("Things")), "(3(e))");
}

TEST_F(BindingTest, ItemsWithoutAPatternDontAffectOthers) {
  const auto top = Show<ThingViewModel>(R"({"Name": "Things", "Components": [
      {"Type": "CollectionBinding", "Items": "{Parts}", "Templates": ["Rare"]}], "Children": [
    {"Name": "Rare", "Components": [{"Type": "Template", "ViewModelTypeName": "RareThingViewModel"}, {"Type": "Label", "Text": "{Name}"}]}]})");
  for (const char* name : {"!1", "2", "!3"}) top->Parts.AddNew([&](Thing& it) { it.Name = name; });
  EXPECT_EQ(Texts(*Find("Things")), "(!1)(!3)");
  for (int i = 0; i < 2; ++i) top->Parts.Remove(*top->Parts[0]);
  EXPECT_EQ(Texts(*Find("Things")), "(!3)");
  Expected = {HasSubstr("Could not find any template matching type ThingViewModel")};
}

TEST_F(BindingTest, ItemsThatFailDontAffectOthers) {
  const auto top = Show<ThingViewModel>(R"({"Name": "Things", "Components": [
      {"Type": "CollectionBinding", "Items": "{Parts}", "Templates": ["Part"]}], "Children": [
    {"Name": "Part", "Components": [{"Type": "Label", "Text": "{Name}"}]}]})");
  for (const char* name : {"1", "?", "3"}) top->Parts.AddNew([&](Thing& it) { it.Name = name; });
  top->Parts.Remove(*top->Parts[0]);
  EXPECT_EQ(Texts(*Find("Things")), "(?)(3)");
  top->Parts.Dispose();
  Expected = {HasSubstr("It is broken.")};
}

TEST_F(BindingTest, WidgetsWriteValuesAndDataSourcesAreBound) {
  const auto top = Show<ThingViewModel>(R"({"Name": "Things", "Children": [
    {"Name": "Stick", "Components": [{"Type": "VirtualJoystick", "Background": "Ring", "Grip": "Ring", "AxisEvent": "{Way}",
       "HoldDeadZoneEvent": "{IsHeld}"}], "Children": [{"Name": "Ring", "Components": [{"Type": "RectTransform"}]}]},
    {"Name": "Chosen", "Components": [{"Type": "DataSource", "Source": "{Chosen}"}], "Children": [
       {"Name": "Name", "Components": [{"Type": "Label", "Text": "{Name}"}]}]}]})");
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

TEST_F(BindingTest, RoutinesEndWithDispose) {
  const auto counting = std::make_shared<Counting>(TheStage.Routines());
  counting->Initialize();
  for (int i = 0; i < 6; ++i) TheStage.RunFrame(1s);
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

TEST_F(BindingTest, BindsEveryTypeOfValue) {
  const auto model = Show<ViewModelBase<AllKinds>>(R"({"Name": "Kinds", "Components": [
      {"Type": "RectTransform", "AnchoredPosition": "{Place}"}, {"Type": "Transform", "LocalAngles": "{Turn}"},
      {"Type": "Picture", "Sprite": "{Icon}", "FillAmount": "{Part}", "Color": "{Tint}"},
      {"Type": "SkeletonAnimation", "Data": "{Figure}"},
      {"Type": "Dropdown", "Options": "{Groups}", "Selected": "{Number}", "SelectionChanged": "{Number}"},
      {"Type": "GameObjectGroupActivationController", "CurrentGroupIds": "{Groups}"}],
    "Children": [{"Name": "A"}, {"Name": "B"}, {"Name": "C"}]})");
  const SceneObject& object = *Find("Kinds");
  const auto& picture = *object.Get<Picture>();
  EXPECT_EQ(object.RectTransform()->AnchoredPosition(), model->Place());
  EXPECT_EQ(object.Transform().LocalAngles(), model->Turn());
  EXPECT_TRUE(picture.Sprite() == model->Icon() && picture.FillAmount == 0.5f && picture.Color->a == 0.4f);
  EXPECT_EQ(object.Get<SkeletonAnimation>()->Data(), model->Figure());
  EXPECT_EQ(Texts(object), "()()");
  Find("Kinds")->Get<Dropdown>()->Selected = 0;
  TheStage.RunFrame(16ms);
  EXPECT_EQ(model->Number, 0);
}

TEST_F(BindingTest, LogsErrorsAndContinues) {
  Show<QueueViewModel>(R"({"Name": "Queue", "Children": [{"Name": "Title", "Components": [
    {"Type": "Label", "Text": "{Titel}", "FontSize": "{IsSoundEnable}", "Color": "{IsSoundEnable|BoolToColour #FF0000}",
     "MinFontSize": "{IsSoundEnable|StringToFloat}"},
    {"Type": "Button", "Clicked": "{RoomViewModel.Close}", "IsInteractable": "{IsMatchStarting}"}]}]})");
  EXPECT_FALSE(Find("Queue/Title")->Get<Button>()->IsInteractable);
  Expected = {HasSubstr("Queue/Title, Label.Text \"{Titel}\" (Property \"Titel\" not found on view-model "
                        "\"QueueViewModel\".)"),
              HasSubstr("Queue/Title, Label.FontSize \"{IsSoundEnable}\" (The value is a Boolean, but the "
                        "field needs a Single.)"),
              HasSubstr("Adapter BoolToColour was not found!"),
              HasSubstr("The value is a Boolean, but the adapter needs a string."),
              HasSubstr("There is no view model RoomViewModel")};
}

}  // namespace
}  // namespace kelpo
