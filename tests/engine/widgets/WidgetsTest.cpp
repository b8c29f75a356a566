#include "engine/binding/Bindings.h"
#include "engine/fixtures/TestCanvas.h"
#include "engine/picture/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/ClipArea.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/KeyHold.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "engine/widgets/VideoPlayer.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using Calls = std::vector<std::string>;

using WidgetsTest = TestCanvas;

class Stick final : public Component, public IPressable, public IDraggable {
 public:
  Calls* Seen = nullptr;

 private:
  void Say(const std::string& what, Vector2 at) {
    Seen->push_back(Owner().Name() + ' ' + what + ' ' + std::to_string(std::lround(at.x)) + ' ' +
                    std::to_string(std::lround(at.y)));
  }
  void OnPress(const Pointer& pointer) override { Say("press", pointer.Position); }
  void OnRelease(const Pointer& pointer) override { Say("release", pointer.Position); }
  void OnDrag(const Pointer& pointer) override { Say("drag", pointer.Position); }
};

TEST_F(WidgetsTest, FingersKeepTheWidgetTheyPressed) {
  Place("Left", {-500, 0, 100, 100}).Add<Stick>().Seen = &_calls;
  Place("Right", {500, 0, 100, 100}).Add<Stick>().Seen = &_calls;
  Touch(1, TouchPhase::Began, {-450, 50});
  Touch(UserInput::Mouse, TouchPhase::Began, {550, 50});
  Run();
  Touch(1, TouchPhase::Moved, {550, 50});
  Run();
  Touch(UserInput::Mouse, TouchPhase::Ended, {600, 400});
  Touch(1, TouchPhase::Canceled, {550, 50});
  Run();
  EXPECT_THAT(_calls, ElementsAre("Left press -450 50", "Right press 550 50", "Left drag 550 50",
                                  "Right release 600 400", "Left release 550 50"));
}

TEST_F(WidgetsTest, KeysPressAndDragAStick) {
  SceneObject& stick = Place("Stick", {-500, 0, 100, 100});
  stick.Add<Stick>().Seen = &_calls;
  auto& keys = stick.Add<KeyHold>();
  keys.Up = "W";
  keys.Right = "D";
  keys.Reach = 100;
  Key("W");
  Run(3);
  Key("W", false);
  Key("D");
  Run();
  Key("D", false);
  Run(2);
  EXPECT_THAT(_calls, ElementsAre("Stick press -450 50", "Stick drag -450 150", "Stick drag -350 50",
                                  "Stick release -350 50"));
}

TEST_F(WidgetsTest, KeysClickAButtonWithoutWaitingForTheirRelease) {
  int clicks = 0;
  SceneObject& button = Place("Button", {0, 0, 100, 100});
  button.Add<Button>().Clicked.Listen(&button, [&] { ++clicks; });
  button.Add<KeyHold>().Key = "Q";
  Key("Q");
  Run(2);
  EXPECT_EQ(clicks, 1);
  Run(10);
  Key("Q", false);
  Run(2);
  EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetsTest, ButtonsAreClickableOnlyWhereVisible) {
  int clicks = 0;
  SceneObject& below = Place("Below", {0, 0, 100, 100});
  below.Add<Button>().Clicked.Listen(&below, [&] { ++clicks; });
  below.Transform().LocalScale = Vector3{};  // as before a button pops up
  Tap({75, 50});
  EXPECT_EQ(clicks, 0);
  below.Transform().LocalScale = Vector3::One;

  SceneObject& cover = Place("Cover", {0, 0, 50, 100});
  Tap({25, 50});
  EXPECT_EQ(clicks, 0);
  Tap({75, 50});
  EXPECT_EQ(clicks, 1);

  cover.Get<Picture>()->CatchesPointer = false;
  Tap({25, 50});
  EXPECT_EQ(clicks, 2);

  _canvas.Owner().Add<CanvasGroup>().IsInteractable = false;
  Tap({25, 50});
  EXPECT_EQ(clicks, 2);
  SceneObject& inner = Place("Inner", {0, 0, 100, 100});
  inner.Add<CanvasGroup>();
  below.SetParent(&inner);
  Tap({25, 50});
  EXPECT_EQ(clicks, 2);
}

// For example, a match ends while the player holds the mouse on one of its sticks.
TEST_F(WidgetsTest, ButtonsLightUpAfterAScreenHasClosedUnderTheMouse) {
  SceneObject& it = Place("Button", {300, 0, 100, 100});
  it.Add<Button>();
  SceneObject& screen = _stage.Add("Screen").Add<Canvas>().Owner();
  Place("Widget", {0, 0, 100, 100}, &screen);
  Touch(UserInput::Mouse, TouchPhase::Began, {50, 50});
  Run();
  screen.DestroyNow();
  Touch(UserInput::Mouse, TouchPhase::Ended, {50, 50});
  _stage.The<UserInput>().SetMouse(_canvas.ToScreen({350, 50}));
  Run();
  EXPECT_EQ(it.Get<Picture>()->Shade, ButtonColors().Highlighted);
}

// On some touch screens, a tap arrives as a mouse that moves and clicks within one frame.
TEST_F(WidgetsTest, AClickThatOpensAScreenLeavesNoButtonHighlighted) {
  SceneObject& it = Place("Button", {0, 0, 100, 100});
  it.Add<Button>().Clicked.Listen(&it, [this] { Place("Screen", {0, 0, 100, 100}); });
  _stage.The<UserInput>().SetMouse(_canvas.ToScreen({50, 50}));
  Touch(UserInput::Mouse, TouchPhase::Began, {50, 50});
  Run();
  Touch(UserInput::Mouse, TouchPhase::Ended, {50, 50});
  Run();
  EXPECT_EQ(it.Get<Picture>()->Shade, ButtonColors().Normal);
}

TEST_F(WidgetsTest, AHeldButtonIsLargerAndStillClickableAtItsEdge) {
  int clicks = 0;
  SceneObject& it = Place("Button", {0, 0, 100, 100});
  it.Add<Button>().Clicked.Listen(&it, [&] { ++clicks; });
  Touch(1, TouchPhase::Began, {1, 1});
  Run(4);
  EXPECT_GT(it.Transform().LocalScale->x, 1);
  Touch(1, TouchPhase::Ended, {1, 1});
  Run(4);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(it.Transform().LocalScale, Vector3::One);
}

TEST_F(WidgetsTest, AButtonHiddenWhilePressedKeepsItsSize) {
  SceneObject& it = Place("Button", {0, 0, 100, 100});
  it.Add<Button>();
  Touch(1, TouchPhase::Began, {50, 50});
  Run();
  it.SetActive(false);
  Run(4);
  EXPECT_EQ(it.Transform().LocalScale, Vector3::One);
}

// For example, an item's screen opens, and its button to pay is where the item was.
TEST_F(WidgetsTest, ADoubleTapDoesntPressWhatTheFirstTapHasOpened) {
  int opened = 0, paid = 0;
  SceneObject& pay = Place("Pay", {0, 0, 100, 100});
  pay.Add<Button>().Clicked.Listen(&pay, [&] { ++paid; });
  SceneObject& item = Place("Item", {0, 0, 100, 100});
  item.Add<Button>().Clicked.Listen(&item, [&] { item.SetActive(++opened < 2); });
  Tap({50, 50});
  Tap({50, 50});
  EXPECT_EQ(opened, 2);
  Touch(1, TouchPhase::Began, {60, 50});
  Touch(1, TouchPhase::Ended, {60, 50});
  _stage.RunFrame(800ms);  // opening a screen takes long
  Tap({60, 50});
  EXPECT_EQ(paid, 0);
  Run(7);
  Tap({60, 50});
  EXPECT_EQ(paid, 1);
}

// For example, players tap "Continue" again while the menu is loading.
TEST_F(WidgetsTest, ImpatientTapsDontPressWhatOpensAfterLoading) {
  int sent = 0;
  Place("Ground", {0, 0, 200, 200});
  SceneObject& mail = Place("Mail", {0, 0, 100, 100});
  mail.SetActive(false);
  mail.Add<Button>().Clicked.Listen(&mail, [&] { ++sent; });
  SceneObject& proceed = Place("Proceed", {0, 0, 100, 100});
  proceed.Add<Button>().Clicked.Listen(&proceed, [&] { proceed.SetActive(false); });
  Tap({50, 50});
  _stage.RunFrame(600ms);
  mail.SetActive(true);
  for (int i = 0; i < 4; ++i) {
    Tap({50, 50});
    Run(4);
  }
  EXPECT_EQ(sent, 0);
  Run(3);
  Tap({50, 50});
  EXPECT_EQ(sent, 1);
}

// For example, players close an item and tap the next one, which is beside the button that closed the first.
TEST_F(WidgetsTest, ATapBesideTheLastOneCountsOnAnOpenScreen) {
  int opened = 0;
  SceneObject& next = Place("Next", {40, 0, 100, 100});
  next.Add<Button>().Clicked.Listen(&next, [&] { ++opened; });
  SceneObject& close = Place("Close", {0, 0, 30, 30});
  close.Add<Button>().Clicked.Listen(&close, [&] { close.SetActive(false); });
  Tap({15, 15});
  Run(10);
  Tap({50, 15});
  EXPECT_EQ(opened, 1);
}

// For example, players tap a chest again and again until it opens.
TEST_F(WidgetsTest, QuickTapsSoonPressWhatTheFirstOneHasOpened) {
  const auto countTaps = [this](bool catchesQuickTaps) {
    bool isOpen = false;
    SceneObject& chest = Place("Chest", {0, 0, 100, 100});
    chest.Get<Picture>()->CatchesQuickTaps = catchesQuickTaps;
    chest.Add<Button>().Clicked.Listen(&chest, [&] { isOpen = true; });
    SceneObject& item = Place("Item", {0, 0, 100, 100});
    item.Add<Button>().Clicked.Listen(&item, [&] { item.SetActive(false); });
    int taps = 0;
    for (; taps < 20 && !isOpen; ++taps) {
      Tap({50, 50});
      Run(2);
    }
    return taps;
  };
  EXPECT_EQ(countTaps(true), 2);
  Run(6);
  EXPECT_LT(countTaps(false), 12);
}

TEST_F(WidgetsTest, DraggingAScrollViewIsNoClick) {
  SceneObject& view = Place("View", {0, 0, 200, 200});
  view.Add<ClipArea>();
  SceneObject& content = Place("Content", {-100, -400, 200, 500}, &view);
  SceneObject& item = Place("Item", {-100, 150, 200, 100}, &content);
  int clicks = 0;
  item.Add<Button>().Clicked.Listen(&item, [&] { ++clicks; });
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = content.RectTransform();
  EXPECT_EQ(scroll.Position(), (Vector2{0, 1}));

  Touch(1, TouchPhase::Began, {100, 150});
  Touch(1, TouchPhase::Moved, {90, 168});  // fingers never keep quite still
  Touch(1, TouchPhase::Ended, {90, 168});
  Run();
  EXPECT_EQ(clicks, 1);
  Tap({100, 250});  // above the view
  EXPECT_EQ(clicks, 1);

  Touch(1, TouchPhase::Began, {100, 110});
  Run();
  Touch(1, TouchPhase::Moved, {100, 170});
  Run();
  EXPECT_FLOAT_EQ(scroll.Position().y, 0.8f);
  Touch(1, TouchPhase::Ended, {100, 170});
  Run(100);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(item.Get<Picture>()->Shade, ButtonColors().Normal);

  float reported = 0;
  scroll.Scrolled.Listen(&view, [&](Vector2 position) { reported = position.y; });
  scroll.Position = {0, -1};  // pulled too far, it comes back
  Run();
  Run(100);
  EXPECT_NEAR(reported, 0, 1e-3f);

  Touch(1, TouchPhase::Began, {100, 110});
  Run();
  Touch(1, TouchPhase::Moved, {100, 170});
  Run();
  view.SetActive(false);  // during a drag beyond the content's end
  Touch(1, TouchPhase::Ended, {100, 170});
  Run();
  view.SetActive(true);
  Run(100);
  EXPECT_NEAR(scroll.Position().y, 0, 1e-3f);

  content.RectTransform()->SetSize({200, 100});
  Run(200);
  const Vector2 top = content.RectTransform()->AnchoredPosition;
  scroll.Position = {0, 0};  // the content fits into the view, so it doesn't move
  EXPECT_TRUE(content.RectTransform()->AnchoredPosition->Equals(top));
}

TEST_F(WidgetsTest, ATouchStopsAGlidingList) {
  SceneObject& view = Place("View", {0, 0, 200, 200});
  SceneObject& item = Place("Item", {-100, -9900, 200, 10'000}, &view);
  int clicks = 0;
  item.Add<Button>().Clicked.Listen(&item, [&] { ++clicks; });
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = item.RectTransform();
  const auto fling = [this](Vector2 way, int rest = 0) {
    Touch(1, TouchPhase::Began, {20, 20});
    for (const float part : {0.3f, 0.6f, 1.0f}) {
      Run();
      Touch(1, TouchPhase::Moved, Vector2{20, 20} + way * part);
    }
    Run(rest);
    Touch(1, TouchPhase::Ended, Vector2{20, 20} + way);  // in the same frame as the last movement
    Run();
  };
  const float start = item.Transform().Position().y;
  fling({0, 150});
  EXPECT_EQ(item.Transform().Position().y, start + 150);
  const float released = scroll.Position().y;
  Run();
  const float stopped = scroll.Position().y;
  EXPECT_LT(stopped, released);
  Tap({100, 50});
  EXPECT_EQ(scroll.Position().y, stopped);
  EXPECT_EQ(clicks, 0);
  fling({150, 0});  // it can't move sideways
  Tap({100, 50});
  EXPECT_EQ(clicks, 1);

  fling({0, 150}, 5);  // the finger rests for 0.2 s before it is lifted
  const float placed = item.Transform().Position().y;
  Run(40);
  EXPECT_LT(item.Transform().Position().y, placed + 18);
}

class ThrowingButton final : public Component, public IPressable {
  void OnPress(const Pointer&) override { throw std::runtime_error("It is broken."); }
};

TEST_F(WidgetsTest, FailingWidgetsDontAffectOthers) {
  Place("ThrowingButton", {0, 0, 100, 100}).Add<ThrowingButton>();
  Place("Stick", {200, 0, 100, 100}).Add<Stick>().Seen = &_calls;
  Touch(1, TouchPhase::Began, {50, 50});
  Touch(2, TouchPhase::Began, {250, 50});
  Run();
  EXPECT_THAT(_calls, ElementsAre("Stick press 250 50"));
}

TEST_F(WidgetsTest, VideosReportPreparationAndFrames) {
  auto& video = Place("Video", {0, 0, 200, 200}).Add<VideoPlayer>();
  Calls calls;
  video.Prepared.Listen(&video, [&] { calls.emplace_back("prepared"); });
  video.FrameReady.Listen(&video, [&] { calls.emplace_back("frame"); });
  video.ReportsFrames = true;
  video.Play();
  Run(3);
  EXPECT_THAT(calls, ElementsAre("prepared", "frame", "frame"));
  video.Stop();
  Run();
  EXPECT_EQ(calls.size(), 3);
}

TEST_F(WidgetsTest, DropdownsOpenTheirList) {
  SceneObject& object = Place("Dropdown", {0, 0, 200, 50});
  SceneObject& list = Place("List", {0, -300, 200, 300}, &object);
  SceneObject& item = Place("Item", {-100, 0, 200, 100}, &list);
  Place("Text", {0, 0, 1, 1}, &item).Add<Label>();
  list.Add<LayoutGroup>().Kind = LayoutKind::Column;
  auto& dropdown = object.Add<Dropdown>();
  dropdown.Options = std::vector<std::string>{"Low", "High"};
  dropdown.Caption = &Place("Caption", {0, 0, 1, 1}, &object).Add<Label>();
  dropdown.List = &list;
  list.SetActive(false);

  int reported = -1;
  dropdown.SelectionChanged.Listen(&object, [&](int selected) { reported = selected; });
  Tap({100, 25});
  EXPECT_TRUE(list.IsActive());
  const auto top = static_cast<Vector2>(list.Transform().ToWorld().Point({0, 150, 0}));
  Tap(top - Vector2{0, 150});
  EXPECT_FALSE(list.IsActive());
  EXPECT_EQ(reported, 1);
  EXPECT_EQ(dropdown.Caption->Text(), "High");
  EXPECT_EQ(list.Children().size(), 1);

  Tap({100, 25});
  Tap({-500, -500});
  EXPECT_FALSE(list.IsActive());
  dropdown.Selected = 7;
  EXPECT_EQ(dropdown.Selected, 1);
}

TEST_F(WidgetsTest, TextFieldsTakeTypedText) {
  SceneObject& object = Place("Field", {0, 0, 400, 50});
  auto& field = object.Add<TextField>();
  field.Shown = &Place("Text", {0, 0, 400, 50}, &object).Add<Label>();
  field.Limit = 5;
  std::string submitted;
  field.Submitted.Listen(&object, [&](const std::string& text) { submitted = text; });
  UserInput& input = _stage.The<UserInput>();

  input.Type("lost");
  Run();
  Tap({100, 25});
  EXPECT_TRUE(field.HasKeyboard());
  input.Type("kélpos");
  Run();
  EXPECT_EQ(field.Text(), "kélpo");
  Key("Left");
  Key("Backspace");
  Run();
  EXPECT_EQ(field.Text(), "kélo");
  EXPECT_EQ(field.Shown->Text(), "kélo");

  field.Select(1, 3);
  input.Type("x");
  Run();
  EXPECT_EQ(field.Text(), "kxo");
  Key("Left Ctrl");
  Key("A");
  Run();
  input.Type("all");
  Run();
  EXPECT_EQ(field.Text(), "all");
  Key("Return");
  Run();
  EXPECT_EQ(submitted, "all");
  EXPECT_FALSE(field.HasKeyboard());

  field.Activate();
  Tap({-300, -300});
  EXPECT_FALSE(field.HasKeyboard());

  field.Activate();
  Key("Escape");
  Run();
  EXPECT_FALSE(field.HasKeyboard());
}

TEST_F(WidgetsTest, BoundPicturesAreInvisibleUntilLoaded) {
  Device screen("test", 192, 108, true);
  SceneObject& plain = Place("Plain", {-600, -100, 200, 200});
  SceneObject& bound = Place("Bound", {400, -100, 200, 200});
  bound.Add<Bindings>().Add(*bound.Get<Picture>(), "Sprite", "Icon");
  const auto isSeen = [&](const SceneObject& object) {
    const Vector2 at = _canvas.ToScreen(object.RectTransform()->AnchoredPosition);
    return screen.Read().At(static_cast<int>(at.x), static_cast<int>(at.y)).Red > 0;
  };
  Run();
  EXPECT_TRUE(isSeen(plain));
  EXPECT_FALSE(isSeen(bound));
  bound.Get<Picture>()->Sprite = Sprite::Whole(Texture::White());
  Run();
  EXPECT_TRUE(isSeen(bound));
}

TEST(Picture, ClampsItsFillAmount) {
  Stage stage;
  auto& picture = stage.Add("Picture").Add<Picture>();
  for (const auto& [set, kept] :
       {std::pair{0.3f, 0.3f}, {-1.0f, 0.0f}, {1.7f, 1.0f}, {std::nanf(""), 0.0f}}) {
    picture.FillAmount = set;
    EXPECT_EQ(picture.FillAmount, kept);
  }
}

}  // namespace
}  // namespace kelpo
