#ifdef __SANITIZE_ADDRESS__  // it knows which memory is free

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <pthread.h>
#include <sanitizer/asan_interface.h>

#include <atomic>
#include <chrono>
#include <string_view>
#include <thread>

#include "engine/picture/Device.h"
#include "engine/picture/Sprite.h"
#include "engine/picture/TestPicture.h"

namespace {

std::atomic<bool> areSlow = false, haveUnlockedFreedMemory = false;

bool IsOfMesa(pthread_t thread) {
  char name[16] = "";
  pthread_getname_np(thread, name, sizeof(name));
  return std::string_view(name).starts_with("llvmpipe");
}

}  // namespace

// Mesa finds this function before the C library's. Its threads then act as if they were interrupted whenever
// they are about to unlock something.
extern "C" int pthread_mutex_unlock(pthread_mutex_t* mutex) {
  static const auto unlock =
      reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_unlock"));
  if (areSlow && IsOfMesa(pthread_self())) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    if (__asan_address_is_poisoned(mutex) != 0) haveUnlockedFreedMemory = true;
  }
  return unlock(mutex);
}

namespace kelpo {

// Each scene is done at another moment of the next one.
TEST(SoftwareRendering, ThreadsOfMesaUnlockNoFreedMemory) {
  TestPicture picture;
  const auto target = std::make_shared<Texture>(16, 16);
  areSlow = true;
  for (int i = 0; i < 50; ++i) {
    for (const Texture* drawn : {target.get(), static_cast<Texture*>(nullptr)}) {
      picture.Screen.Draw(picture.List,
                          {.Area = {0, 0, 16, 16}, .Background = Color::White, .Target = drawn});
      std::this_thread::sleep_for(std::chrono::microseconds(200 * i));
    }
    if (i % 10 == 9) picture.Screen.Show();
  }
  areSlow = false;
  EXPECT_FALSE(haveUnlockedFreedMemory);
}

}  // namespace kelpo

#endif
