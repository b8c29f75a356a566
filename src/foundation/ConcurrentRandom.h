#pragma once

#include "foundation/Rnd.h"

namespace kelpo {

// Random numbers for code that runs on several threads.
namespace ConcurrentRandom {

Rnd& Instance();  // the calling thread's own generator

}  // namespace ConcurrentRandom
}  // namespace kelpo
