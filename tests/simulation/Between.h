#pragma once

#include "foundation/Rnd.h"
#include "foundation/TimeSpan.h"

namespace kelpo {

// A random time between two others, which it may reach.
inline TimeSpan Between(Rnd& chance, TimeSpan from, TimeSpan to) {
  return from + TimeSpan(chance.NextBelow((to - from).count() + 1));
}

}  // namespace kelpo
