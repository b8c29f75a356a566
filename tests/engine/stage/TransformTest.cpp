#include <gmock/gmock.h>

#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {
namespace {

testing::Matcher<Vector3> Near(Vector3 to) {
  constexpr float error = 1e-4f;
  return testing::AllOf(testing::Field(&Vector3::x, testing::FloatNear(to.x, error)),
                        testing::Field(&Vector3::y, testing::FloatNear(to.y, error)),
                        testing::Field(&Vector3::z, testing::FloatNear(to.z, error)));
}

TEST(Transform, ChildrenFollowTheirParent) {
  Stage stage;
  SceneObject& parent = stage.Add("Parent");
  Transform& child = parent.AddChild("Child").Transform();
  child.LocalPosition = {1, 0, 0};
  EXPECT_THAT(child.Position(), Near({1, 0, 0}));

  parent.Transform().LocalAngles = {0, 0, 90};
  parent.Transform().LocalScale = {2, 2, 1};
  parent.Transform().LocalPosition = {5, 0, 0};
  EXPECT_THAT(child.Position(), Near({5, 2, 0}));

  child.SetPosition({5, 4, 0});
  EXPECT_THAT(child.LocalPosition(), Near({2, 0, 0}));
  child.SetAngles({0, 0, 0});
  EXPECT_THAT(child.LocalAngles(), Near({0, 0, -90}));
}

TEST(Transform, KeepsItsWorldPlaceUnderANewParent) {
  Stage stage;
  SceneObject& parent = stage.Add("Parent");
  parent.Transform().LocalPosition = {3, 1, 0};
  parent.Transform().LocalAngles = {20, 40, 60};
  parent.Transform().LocalScale = {-2, 2, 2};
  SceneObject& object = stage.Add("Object");
  object.Transform().LocalPosition = {1, 2, 0};

  object.SetParent(&parent);
  EXPECT_THAT(object.Transform().Position(), Near({1, 2, 0}));
  EXPECT_THAT(object.Transform().ToWorld().Point({1, 1, 0}), Near({2, 3, 0}));

  const Vector3 local = object.Transform().LocalPosition;
  object.SetParent(nullptr, Keep::LocalPlace);
  EXPECT_THAT(object.Transform().Position(), Near(local));
}

TEST(Matrix, ReturnsItsAnglesAndScale) {
  for (const Vector3 angles : {Vector3{0, 0, 30}, {40, 0, 0}, {-40, 120, 170}, {90, 0, 20}, {10, -170, 5}}) {
    const Matrix matrix = Matrix::Of({1, 2, 3}, angles, {2, 3, 1});
    EXPECT_THAT(matrix.Angles(), Near(angles));
    EXPECT_THAT(matrix.Scale(), Near({2, 3, 1}));
    EXPECT_THAT(matrix.Inverse().Point(matrix.Point({7, 8, 9})), Near({7, 8, 9}));
  }
}

}  // namespace
}  // namespace kelpo
