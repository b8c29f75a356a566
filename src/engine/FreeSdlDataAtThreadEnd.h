#pragma once

#include <SDL_thread.h>

namespace kelpo {

// SDL keeps data for each thread that uses it, such as the last error, and frees it by itself only if it has
// started the thread. So functions that run on other threads call this before they use SDL.
inline void FreeSdlDataAtThreadEnd() {
  struct Data {
    ~Data() { SDL_TLSCleanup(); }
  };
  thread_local const Data data{};
}

}  // namespace kelpo
