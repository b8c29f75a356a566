#pragma once

#include <cstdlib>

namespace kelpo {

inline int FromEnvironment(const char* name, int usual) {
  const char* value = std::getenv(name);
  return value == nullptr ? usual : std::atoi(value);
}

// How often a test repeats a random part: `usual` times in an ordinary run, and many times that with
// scripts/long.
inline int Times(int usual) { return usual * FromEnvironment("LONG_RUN", 1); }

}  // namespace kelpo
