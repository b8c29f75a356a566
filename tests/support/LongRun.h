#pragma once

#include <cstdlib>

namespace kelpo {

inline int FromEnvironment(const char* name, int usual) {
  const char* value = std::getenv(name);
  return value == nullptr ? usual : std::atoi(value);
}

// How often a test repeats what gains by being repeated: this often among all others, and many times that
// when scripts/long runs it.
inline int Times(int usual) { return usual * FromEnvironment("LONG_RUN", 1); }

}  // namespace kelpo
