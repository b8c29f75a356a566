#pragma once

#include "foundation/Rnd.h"

namespace kelpo {

// Random numbers for code that draws on several threads.
namespace ConcurrentRandom {

Rnd& Instance();  // the calling thread's own

}  // namespace ConcurrentRandom
}  // namespace kelpo
