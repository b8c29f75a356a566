#pragma once

#include <cstdlib>

namespace kelpo {

// How often a test repeats what gains by being repeated: this often among all others, and many times that
// when scripts/long runs it.
inline int Times(int usual) {
  const char* factor = std::getenv("LONG_RUN");
  return factor == nullptr ? usual : usual * std::atoi(factor);
}

}  // namespace kelpo
