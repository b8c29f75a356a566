#pragma once

#include <chrono>
#include <cstdint>

namespace kelpo {

// A duration in steps of 100 ns. Literals such as 5s and 1900ms convert implicitly.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

using namespace std::chrono_literals;

}  // namespace kelpo
