#include <fmt/format.h>
#include <gtest/gtest.h>

#include "simulation/Evening.h"
#include "support/LongRun.h"
#include "support/Memory.h"

namespace kelpo {
namespace {

// Each part plays other evenings, so that they can run in parallel. In a long run, there are more.
int Parts() { return Times(1) > 1 ? 8 : 3; }

class SimulationTest : public testing::TestWithParam<int> {};

// SEED=n repeats the evening with this seed as the first one of part 0.
TEST_P(SimulationTest, AnEveningStaysInOrder) {
  std::vector<std::size_t> memory;
  for (int i = 0; i < Times(1); ++i) {
    const int seed = FromEnvironment("SEED", 1) + GetParam() + i * Parts();
    {
      Evening evening(seed);
      evening.Run();
      fmt::print("SEED={}: {}\n", seed, evening.Summary());
      std::fflush(stdout);
      if (const std::string faults = evening.Faults(); !faults.empty())
        ADD_FAILURE() << "SEED=" << seed << "\n" << faults;
    }
    memory.push_back(MemoryInUse());
  }
  // The first evenings fill caches and pools. Definitions that have changed stay in memory.
  constexpr std::size_t Definitions = 500'000;
  EXPECT_LT(memory.back(), memory[memory.size() / 4] + 10'000'000 + memory.size() * Definitions)
      << testing::PrintToString(memory);
}

INSTANTIATE_TEST_SUITE_P(, SimulationTest, testing::Range(0, Parts()));

}  // namespace
}  // namespace kelpo
