#pragma once

#include <chrono>
#include <cstdint>

namespace kelpo {

// A length of game time, in steps of 100 ns. 5s, 1900ms and the like convert by themselves.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

using namespace std::chrono_literals;

}  // namespace kelpo
