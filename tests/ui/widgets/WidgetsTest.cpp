#include "ui/fixtures/ScreenTest.h"
#include "ui/widgets/Bounce.h"
#include "ui/widgets/EffectSettings.h"
#include "ui/widgets/GraphicColorChanger.h"
#include "ui/widgets/HighlightWidgets.h"
#include "ui/widgets/PlaceWidgets.h"
#include "ui/widgets/RectImage.h"
#include "ui/widgets/ScreenAnimations.h"
#include "ui/widgets/ScrollToIndex.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

class UIWidgetsTest : public ScreenTest {
 protected:
  SceneObject& Make(const std::string& text) {
    Templates.Texts["it"] = text;
    return Templates.Find<ObjectTemplate>("it")->Clone(TheStage.ActiveScene().Root());
  }
};

TEST_F(UIWidgetsTest, GraphicsChangeTheirColors) {
  SceneObject& it = Make(R"({"Name": "It", "Components": [{"Type": "Label"},
    {"Type": "HighlightRichTextWidget", "IsHighlighted": true, "HighlightColor": "#FF0000"},
    {"Type": "GraphicColorChanger", "TargetGraphic": ".", "NamedColors": [{"Name": "Cold", "Color": "#0000FF"}]}]})");
  EXPECT_EQ(it.Get<Label>()->Color(), Color::Red);
  it.Get<HighlightGraphicWidget>()->IsHighlighted = false;
  EXPECT_EQ(it.Get<Label>()->Color(), Color::White);
  it.Get<GraphicColorChanger>()->CurrentColorName = "Cold";
  it.Get<GraphicColorChanger>()->CurrentColorName = "Lukewarm";
  EXPECT_EQ(it.Get<Label>()->Color(), Color::Blue);
}

TEST_F(UIWidgetsTest, BouncesForEachNewValueAndEndsAtItsOwnSize) {
  SceneObject& it = Make(R"({"Name": "It", "Components": [{"Type": "Bounce", "From": 0.5}]})");
  const Vector3& scale = it.Transform().LocalScale;
  auto& bounce = *it.Get<Bounce>();
  bounce.Value = "2";  // known before it appears
  EXPECT_EQ(scale.x, 0.5f);
  TheStage.RunFrame(1s);
  EXPECT_EQ(scale, Vector3::One);
  for (const char* value : {"1", "Go!"}) {
    bounce.Value = value;
    EXPECT_GT(scale.x, 1.2f) << value;
    TheStage.RunFrame(100ms);
  }
  it.SetActive(false);
  TheStage.RunFrame(1s);
  EXPECT_EQ(scale, Vector3::One);
}

TEST_F(UIWidgetsTest, ScrollViewAndIndexFollowEachOther) {
  SceneObject& it =
      Make(R"({"Name": "List", "Components": [{"Type": "RectTransform", "SizeDelta": [100, 100]},
      {"Type": "ScrollView", "Content": "Content", "IsHorizontal": true, "IsVertical": false}, {"Type": "HorizontalScrollToIndex"}],
    "Children": [{"Name": "Content", "Components": [{"Type": "RectTransform", "SizeDelta": [500, 100]}],
      "Children": [{"Name": "Pattern", "Active": false}, {"Name": "0"}, {"Name": "1"}, {"Name": "2"}, {"Name": "3"}, {"Name": "4"}]}]})");
  auto* index = it.Get<ScrollToIndex>();
  auto* view = it.Get<ScrollView>();
  std::vector<int> reported;
  index->OnChangeTargetChildIndex.Listen(index, [&](int to) { reported.push_back(to); });
  TheStage.RunFrame(16ms);
  for (int i : {2, 4, 0, 3}) {
    index->TargetChildIndex = i;
    TheStage.RunFrame(16ms);
    EXPECT_FLOAT_EQ(view->Position().x, float(i) / 4);
  }
  EXPECT_THAT(reported, ElementsAre());
  for (float x : {0.79f, 0.81f, 1.0f, 0.0f}) {
    view->Position = Vector2{x, 0};
    TheStage.RunFrame(16ms);
  }
  EXPECT_THAT(reported, ElementsAre(4, 0));
  for (const auto& item : view->Content->Owner().Children()) item->SetActive(false);
  index->TargetChildIndex = 1;  // there is no such item
  EXPECT_EQ(view->Position().x, 0);
}

TEST_F(UIWidgetsTest, OrderedWidgetsSortThemselves) {
  SceneObject& ranking = Make(R"({"Name": "Ranking"})");
  for (int place : {3, 0, 2, 1})
    ranking.AddChild(std::to_string(place)).Add<OrderedWidget>().SiblingIndex = place;
  std::string seen;
  for (const auto& row : ranking.Children()) seen += row->Name();
  EXPECT_EQ(seen, "0123");
}

TEST_F(UIWidgetsTest, PlacesObjectsAlongTheirParent) {
  SceneObject& it =
      Make(R"({"Name": "Track", "Components": [{"Type": "RectTransform", "SizeDelta": [200, 100]}],
    "Children": [{"Name": "Mark", "Components": [{"Type": "RectTransform"}, {"Type": "MoveInParentWidget"}]}]})");
  auto* mark = it.Find("Mark")->Get<MoveInParentWidget>();
  const Vector3& place = mark->Owner().Transform().LocalPosition;
  EXPECT_EQ(place.x, -100);
  mark->Amount = 0.5f;
  EXPECT_EQ(place.x, 0);
  mark->Amount = 0, mark->PaddingsInPercents = true, mark->BeginPadding = 0.1f;
  EXPECT_EQ(place.x, -80);
  mark->AxisType = MoveInParentAxisType::Vertical;
  EXPECT_EQ(place.y, 40);
  mark->Amount = 1;
  EXPECT_EQ(place.y, -50);
}

TEST_F(UIWidgetsTest, RectImagesTakeSizeAndPivotOfTheirSprite) {
  SceneObject& it = Make(
      R"({"Name": "It", "Components": [{"Type": "RectTransform"}, {"Type": "RectImage", "AutoSize": true}]})");
  const auto sprite = std::make_shared<Sprite>(*Sprite::Whole(Texture::White()));
  sprite->Width = 200, sprite->Height = 100, sprite->Pivot = {50, 100};
  it.Get<RectImage>()->Sprite = sprite;
  EXPECT_EQ(it.RectTransform()->Size(), (Vector2{2, 1}));
  EXPECT_EQ(it.RectTransform()->Pivot(), (Vector2{0.25f, 1}));
}

TEST_F(UIWidgetsTest, MatchResultsFadeIn) {
  SceneObject& it = Make(R"({"Name": "Results", "Components": [
      {"Type": "MatchResultsScreenAnimations", "BottomContainer": "Bottom", "ProceedButton": "Button"}],
    "Children": [{"Name": "Bottom"}, {"Name": "Button", "Active": false}]})");
  TheStage.RunFrame(16ms);
  TheStage.RunFrame(1400ms);
  EXPECT_GT(it.Find("Bottom")->Get<CanvasGroup>()->Alpha, 0.5f);
  EXPECT_EQ(it.Find("Button")->Transform().LocalScale->x, 0);
  for (int i = 0; i < 10; ++i) TheStage.RunFrame(100ms);
  EXPECT_FLOAT_EQ(it.Find("Button")->Transform().LocalScale->x, 1);
}

TEST_F(UIWidgetsTest, EffectsHaveTheGivenLength) {
  SceneObject& it = Make(
      R"({"Name": "Gun", "Components": [{"Type": "LaserGun", "RayTransform": "Ray", "EndTransform": "End"}, {"Type": "BubbleGun"}],
    "Children": [{"Name": "Ray", "Components": [{"Type": "ParticleSystem"}]}, {"Name": "End"}]})");
  it.Get<LaserGun>()->Length = 4, it.Get<BubbleGun>()->Length = 0, it.Get<BubbleGun>()->Angle = 30;
  EXPECT_EQ(it.Find("End")->Transform().LocalPosition->x, 8);
  const auto* particles = it.Find("Ray")->Get<ParticleSystem>();
  EXPECT_FLOAT_EQ(particles->StartSize->y, 0.05f);
  EXPECT_FLOAT_EQ(particles->Length + particles->Angle, 30.1f);
}

}  // namespace
}  // namespace kelpo
