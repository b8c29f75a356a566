#include <gtest/gtest.h>

#include <memory>

#include "foundation/ObjectPool.h"

namespace kelpo {
namespace {

TEST(ObjectPool, CreatesObjectsOnlyWhenEmpty) {
  int made = 0;
  ObjectPool<std::unique_ptr<int>> pool([&] { return std::make_unique<int>(++made); });
  pool.Increase(2);
  std::unique_ptr<int> object = pool.GetObject();
  pool.GetObject();
  EXPECT_EQ(made, 2);
  EXPECT_EQ(*pool.GetObject(), 3);

  pool.PutObject(std::move(object));
  pool.Dispose();
  pool.PutObject(std::make_unique<int>(9));
  EXPECT_EQ(pool.GetObject(), nullptr);
  EXPECT_THROW(ObjectPool<int*>(nullptr), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
