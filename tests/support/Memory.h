#pragma once

#include <malloc.h>

#include <cstddef>

#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace kelpo {

// Bytes that are allocated now and not freed yet.
inline std::size_t MemoryInUse() {
#ifdef __SANITIZE_ADDRESS__
  return __sanitizer_get_current_allocated_bytes();
#else
  return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}

// The possible error of MemoryInUse: without the sanitizer, it includes free memory that the allocator keeps.
#ifdef __SANITIZE_ADDRESS__
constexpr std::size_t MemoryError = 0;
#else
constexpr std::size_t MemoryError = 5000;
#endif

}  // namespace kelpo
