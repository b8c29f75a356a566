#include "engine/fixtures/TestCanvas.h"
#include "engine/widgets/LongPressEvent.h"

namespace kelpo {
namespace {

using LongPressEventTest = TestCanvas;

TEST_F(LongPressEventTest, IsReportedOncePerPress) {
  SceneObject& object = Place("Held", {0, 0, 100, 100});
  int presses = 0;
  object.Add<LongPressEvent>().OnLongPress.Listen(&object, [&] { ++presses; });
  const auto run = [&](int quarters) {
    for (int i = 0; i < quarters; ++i) _stage.RunFrame(250ms);
  };
  Touch(1, TouchPhase::Began, {50, 50});
  run(5);
  EXPECT_EQ(presses, 0);  // exactly a second
  run(5);
  EXPECT_EQ(presses, 1);

  Touch(1, TouchPhase::Ended, {50, 50});
  Touch(1, TouchPhase::Began, {50, 50});
  run(2);
  Touch(1, TouchPhase::Moved, {500, 50});
  run(1);
  Touch(1, TouchPhase::Moved, {50, 50});
  run(9);
  EXPECT_EQ(presses, 1);

  Touch(2, TouchPhase::Began, {50, 50});
  run(1);
  object.SetActive(false);
  run(9);
  object.SetActive(true);
  run(1);
  EXPECT_EQ(presses, 1);
}

}  // namespace
}  // namespace kelpo
