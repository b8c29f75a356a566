#pragma once

#include <cstdlib>

namespace kelpo {

inline int FromEnvironment(const char* name, int usual) {
  const char* value = std::getenv(name);
  return value == nullptr ? usual : std::atoi(value);
}

// How often a test repeats a part: `usual` times in an ordinary run, and LONG_RUN=n times that. scripts/long
// sets it, and runs the tests of all files that include this header.
inline int Times(int usual) { return usual * FromEnvironment("LONG_RUN", 1); }

}  // namespace kelpo
