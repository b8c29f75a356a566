#include <gmock/gmock.h>

#include "match/players/Player.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/informers/CollectorInformerWidget.h"
#include "presentation/players/PlayerView.h"
#include "presentation/things/CollectorView.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

class CollectorViewTest : public testing::Test, protected QuietMatch {
 protected:
  ~CollectorViewTest() override { EXPECT_THAT(_log.Complaints(), testing::IsEmpty()); }

  Collector& Add(float distance) {
    return _match.Online.Server.Add<Collector>([&](Collector& it) {
      it.CollectorInfoId = 1;
      it.Position = OnServer().ServerPosition() + Vector2{distance, 0};
    });
  }
  // The view of the newest collector.
  CollectorView& View() {
    for (CollectorView* view : AllOnClient<CollectorView>()) {
      if (view->Model() == AllOnClient<Collector>().back()) return *view;
    }
    throw std::runtime_error("The collector has no view.");
  }
  static bool Plays(const CollectorView& view, const char* animation) {
    return view.Object().Find("Body")->Get<Figure>()->Plays(animation, 0);
  }

  TestLog _log;
  std::string _heard;
  const Disposable _listening = _stage.The<GameEventBus>().Subscribe<GameViewEventCollectorActive>(
      [this](const GameViewEventCollectorActive& it) { _heard += it.IsStart ? "works " : "rests "; });
};

TEST_F(CollectorViewTest, ShowsDeliveries) {
  Add(-3);
  Collector& collector = Add(0.5f);
  RunFor(2s);
  CollectorView& view = View();
  const auto& bar = *view.Object().Find("CollectorViewInformer")->Get<CollectorInformerWidget>();
  EXPECT_TRUE(Plays(view, "passive"));
  EXPECT_EQ(bar.FillAmount, 1);

  _heard.clear();
  OnServer().Kelpos = 3;
  RunUntil([&] { return Plays(view, "active"); });
  RunUntil([&] { return Plays(view, "get"); });
  ASSERT_EQ(AllOnClient<PickupEffectView>().size(), 1u);
  const PickupEffectView& kelpo = *AllOnClient<PickupEffectView>().front();
  EXPECT_EQ(kelpo.Target(), &view);
  RunUntil([&] { return Plays(view, "active"); });
  RunFor(2s);
  EXPECT_EQ(OnServer().Kelpos, 0);
  EXPECT_TRUE(Plays(view, "passive"));
  EXPECT_FLOAT_EQ(bar.FillAmount, collector.Progress());
  const Vector2 van = view.Object().Find("Body")->Transform().FlatPosition();
  EXPECT_LT(Vector2::Distance(kelpo.Place().FlatPosition(), van), 0.5f) << "it fell on the ground";
  EXPECT_EQ(_heard, "works rests ");

  collector.TransferKelpos(collector.RemainingCapacity());  // it is full
  RunFor(300ms);
  EXPECT_TRUE(Plays(view, "disappear"));
  EXPECT_FALSE(bar.Owner().IsActive());
  RunFor(1s);
  EXPECT_FALSE(view.Object().IsActive());

  Add(0.5f);
  RunFor(300ms);
  EXPECT_TRUE(bar.Owner().IsActive());
}

TEST_F(CollectorViewTest, ArrivesFromOutsideThePicture) {
  Add(6);
  RunFor(2s);
  EXPECT_TRUE(Plays(View(), "passive"));
}

TEST_F(CollectorViewTest, DisappearsAtOnceIfForcedOrInvisible) {
  for (const bool isForced : {true, false}) {
    Collector& collector = Add(isForced ? 1 : 12);
    RunFor(500ms);
    const CollectorView& view = View();
    EXPECT_TRUE(view.Object().IsActive());
    collector.ForceDestroy = isForced;
    collector.DestroySelf();
    RunFor(116ms);
    EXPECT_FALSE(view.Object().IsActive());
  }
}

}  // namespace
}  // namespace kelpo
