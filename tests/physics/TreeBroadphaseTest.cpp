#include <gmock/gmock.h>

#include <algorithm>
#include <deque>

#include "foundation/Rnd.h"
#include "physics/QuibBody.h"
#include "physics/TreeBroadphase.h"

namespace kelpo {
namespace {

using testing::IsSupersetOf;

struct Leaf {
  QuibBody* Body;
  QuibAABB Box;
  int Index;
};

QuibAABB RandomBox(Rnd& rnd) {
  const Vector2 center = rnd.InsideUnitBox() * 50;
  const Vector2 extents = rnd.InsideUnitBox() + Vector2::One;
  return QuibAABB::FromCenter(center, extents);
}

// Everything that a query touches must be found, whatever happened to the tree before.
TEST(TreeBroadphase, FindsTheSameAsBruteForce) {
  Rnd rnd(5);
  TreeBroadphase tree;
  std::deque<QuibBody> bodies;
  std::vector<Leaf> leaves;

  for (int step = 0; step < 3000; ++step) {
    const int action = rnd.InsideInterval(0, 4);
    if (leaves.size() < 100 || action == 0) {
      const QuibAABB box = RandomBox(rnd);
      leaves.push_back({&bodies.emplace_back(), box, tree.AddBody(bodies.back(), box)});
    } else if (Leaf& leaf = rnd.GetAny(leaves); action == 1) {
      tree.RemoveBody(leaf.Index);
      leaf = leaves.back();
      leaves.pop_back();
    } else {
      leaf.Box = RandomBox(rnd);
      tree.UpdateBody(leaf.Index, leaf.Box);
    }

    const QuibAABB area = RandomBox(rnd);
    const QuibRayCast ray(area.Center(), RandomBox(rnd).Center());
    const auto expect = [&](const char* query, const std::vector<QuibBody*>& found, auto isHit) {
      std::vector<QuibBody*> expected;
      for (const Leaf& leaf : leaves) {
        if (isHit(leaf.Box)) expected.push_back(leaf.Body);
      }
      ASSERT_THAT(found, IsSupersetOf(expected)) << query << " after step " << step;
      ASSERT_LT(found.size(), expected.size() + 40) << query << " prunes too little";
    };
    std::vector<QuibBody*> found;
    tree.QueryOverlap(area, found);
    expect("overlap", found, [&](const QuibAABB& box) { return box.Intersect(area); });
    found.clear();
    tree.QueryPoint(area.Center(), found);
    expect("point", found, [&](const QuibAABB& box) { return box.QueryPoint(area.Center()); });
    found.clear();
    tree.RayCast(ray, found);
    expect("ray", found, [&](const QuibAABB& box) { return box.RayCast(ray); });
    ASSERT_LE(tree.MaxBalance(), 2);
  }
  EXPECT_LE(tree.Height(), 16);

  for (const Leaf& leaf : leaves) tree.RemoveBody(leaf.Index);
  EXPECT_EQ(tree.Height(), 0);
}

}  // namespace
}  // namespace kelpo
