#include "foundation/ConcurrentRandom.h"

#include <mutex>

namespace kelpo {
namespace {

std::int32_t NextSeed() {
  static std::mutex mutex;
  static Rnd seeds;
  const std::lock_guard lock(mutex);
  return seeds.NextRaw();
}

}  // namespace

Rnd& ConcurrentRandom::Instance() {
  thread_local Rnd rnd(NextSeed());
  return rnd;
}

}  // namespace kelpo
