#include <gtest/gtest.h>

#include "debugging/PVPDebugToolProxies.h"

namespace kelpo {
namespace {

TEST(HitRecord, KeepsTheLastFive) {
  HitRecord hits(100);
  const auto after = [&](std::initializer_list<float> healths) {
    for (const float health : healths) hits.Note(health);
    return hits.ToString();
  };
  EXPECT_EQ(after({99.95f, 100}), "\nhits:");
  EXPECT_EQ(after({87.5f, 0, 100, 70}), "\nhits:\n\t-12.5\n\t-87.5\n\t-30.0");  // with a death and a respawn
  EXPECT_EQ(after({60, 50, 40}), "\nhits:\n\t-87.5\n\t-30.0\n\t-10.0\n\t-10.0\n\t-10.0");
}

}  // namespace
}  // namespace kelpo
