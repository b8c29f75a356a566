#include "ui/UIManager.h"
#include "ui/fixtures/ScreenTest.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> calls;  // "+A": page A was initialized; "-A": it was disposed

template <int number>
class PageModel final : public ModelBase {
 public:
  static inline std::function<void(PageModel&)> Begin;
  static inline std::function<void()> End;
  static std::string Name() { return std::string(1, char('A' + number)); }

 private:
  void OnInitialize() override {
    calls.push_back("+" + Name());
    if (Begin) Begin(*this);
  }
  void OnDispose() override {
    calls.push_back("-" + Name());
    if (End) End();
  }
};
template <int number>
using Page = ViewModelBase<PageModel<number>>;

class UIManagerTest : public ScreenTest {
 protected:
  UIManagerTest() {
    calls.clear();
    Add<Page<0>>({"A"});
    Add<Page<1>>({"B"});
    Add<Page<2>>({"C"});
  }
  ~UIManagerTest() override {
    PageModel<1>::Begin = nullptr;
    PageModel<1>::End = nullptr;
  }
  template <typename TPage>
  void Add(ScreenSettings settings) {
    AddScreen<TPage>(settings, R"({"Name": ")" + settings.Template + R"("})");
  }
  std::vector<std::string> Seen() {
    std::vector<std::string> seen;
    for (const auto& screen : TheStage.ActiveScene().Root().Children()) {
      if (screen->IsActive()) seen.push_back(screen->Name());
    }
    return seen;
  }
};

TEST_F(UIManagerTest, CoveredScreensAreDisposedAndComeBack) {
  const auto a = Screens.ShowView<Page<0>>();
  const SceneObject* objects = Find("A");
  const auto b = Screens.ShowView<Page<1>>();
  EXPECT_THAT(Seen(), ElementsAre("B"));
  EXPECT_FALSE(a->IsInitialized);
  b->Dispose();
  TheStage.RunFrame(16ms);
  EXPECT_EQ(Find("A"), objects);
  EXPECT_EQ(Screens.PopView(), nullptr);
  TheStage.RunFrame(16ms);
  EXPECT_TRUE(TheStage.ActiveScene().Root().Children().empty());
  EXPECT_THAT(calls, ElementsAre("+A", "-A", "+B", "-B", "+A", "-A"));
}

TEST_F(UIManagerTest, ScreensDisposedWhileCoveredDontComeBack) {
  Screens.ShowView<Page<0>>();
  const auto b = Screens.ShowView<Page<1>>();
  Screens.ShowView<Page<2>>();
  b->Dispose();
  Screens.PopView();
  EXPECT_THAT(Seen(), ElementsAre("A"));
}

TEST_F(UIManagerTest, PopViewFollowsTheOrderOfLayers) {
  Add<Page<1>>({"B", UILayers::AboveMain});
  Add<Page<2>>({"C", UILayers::AboveAll});
  Add<Page<3>>({"D", UILayers::System});
  Screens.ShowView<Page<0>>(), Screens.ShowView<Page<1>>(), Screens.ShowView<Page<2>>();
  Screens.ShowView<Page<3>>();
  for (int i = 0; i < 4; ++i) Screens.PopView();
  EXPECT_THAT(calls, ElementsAre("+A", "+B", "+C", "+D", "-B", "-A", "-D"));
  Screens.CloseAll();
  EXPECT_THAT(Seen(), ElementsAre());
}

TEST_F(UIManagerTest, SingleScreensKeepTheirModelAndObjects) {
  Add<Page<0>>({"A", UILayers::Main, true, true});
  Screens.WarmUp();
  EXPECT_THAT(calls, ElementsAre());
  const auto a = Screens.ShowView<Page<0>>();
  EXPECT_EQ(Screens.ShowView<Page<0>>(), a);  // it's shown already
  Screens.ShowView<Page<1>>();
  Screens.ShowView<Page<0>>();  // it's covered by the other one
  Screens.PopView();
  TheStage.RunFrame(16ms);
  EXPECT_THAT(Seen(), ElementsAre("B"));
  EXPECT_EQ(Screens.ShowView<Page<0>>(), a);
  Screens.CloseAll();
  Screens.ClearCache();
  TheStage.RunFrame(16ms);
  EXPECT_NE(Screens.ShowView<Page<0>>(), a);
  EXPECT_EQ(TheStage.ActiveScene().Root().Children().size(), 1u);
}

TEST_F(UIManagerTest, ModelsMayCloseOrOpenScreensWhileInitializing) {
  Screens.ShowView<Page<0>>();
  PageModel<1>::Begin = [](auto& b) { b.Dispose(); };
  EXPECT_FALSE(Screens.ShowView<Page<1>>()->IsInitialized);
  EXPECT_THAT(Seen(), ElementsAre("A"));
  PageModel<1>::Begin = [this](auto&) {
    PageModel<1>::Begin = nullptr;
    Screens.ShowView<Page<2>>();
  };
  Screens.ShowView<Page<1>>();
  EXPECT_THAT(Seen(), ElementsAre("C"));
  Screens.PopView();
  EXPECT_THAT(Seen(), ElementsAre("B"));
}

class HastyPage final : public Page<4> {
 public:
  using Page<4>::ViewModelBase;

 private:
  void OnInitialize() override { Model->Dispose(); }
};

TEST_F(UIManagerTest, ViewModelsMayCloseTheirScreenWhileInitializing) {
  Add<HastyPage>({"E"});
  Screens.ShowView<Page<0>>();
  EXPECT_FALSE(Screens.ShowView<HastyPage>()->IsInitialized);
  EXPECT_THAT(Seen(), ElementsAre("A"));
}

TEST_F(UIManagerTest, ModelsMayCloseAllScreensWhenCovered) {
  PageModel<1>::End = [this] { Screens.CloseAll(); };
  Screens.ShowView<Page<1>>();
  EXPECT_FALSE(Screens.ShowView<Page<2>>()->IsInitialized);
  EXPECT_THAT(Seen(), ElementsAre());
}

TEST_F(UIManagerTest, LogsScreensThatCantBeShown) {
  PageModel<1>::Begin = [](auto&) { throw std::runtime_error("No ink."); };
  EXPECT_EQ(Screens.ShowView<Page<1>>(), nullptr);
  EXPECT_EQ(Screens.ShowView<Page<5>>(), nullptr);
  Templates.Texts.clear();
  EXPECT_EQ(Screens.ShowView<Page<0>>(), nullptr);
  Expected = {HasSubstr("Unable to show view! (No ink.)"), HasSubstr("isn't registered"),
              HasSubstr("There is no template \"A\".")};
  EXPECT_EQ(Screens.PopView(), nullptr);  // the failed screen is still on its layer; this closes it
  EXPECT_THAT(calls, ElementsAre("+B", "-B"));
}

TEST_F(UIManagerTest, ClosesAllScreensDespiteErrors) {
  Add<Page<0>>({"A", UILayers::AboveAll});
  Screens.ShowView<Page<0>>(), Screens.ShowView<Page<1>>();
  PageModel<1>::End = [] { throw std::runtime_error("No ink."); };
  Screens.CloseAll();
  EXPECT_THAT(calls, ElementsAre("+A", "+B", "-B", "-A"));
  EXPECT_THAT(Seen(), ElementsAre());
  Expected = {HasSubstr("No ink.")};
}

}  // namespace
}  // namespace kelpo
