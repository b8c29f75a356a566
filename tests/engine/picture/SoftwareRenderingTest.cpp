#ifdef __SANITIZE_ADDRESS__  // it knows which memory is free

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <pthread.h>
#include <sanitizer/asan_interface.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <string_view>
#include <thread>
#include <utility>

#include "engine/fixtures/TestPicture.h"
#include "engine/picture/Device.h"
#include "engine/picture/Sprite.h"

namespace {

using namespace std::chrono_literals;

std::atomic<bool> isMesaInterrupted = false, isGameInterrupted = false, hasUnlockedFreedMemory = false;
thread_local bool hasSignalled = false;

bool IsOfMesa(pthread_t thread) {
  char name[16] = "";
  pthread_getname_np(thread, name, sizeof(name));
  return std::string_view(name).starts_with("llvmpipe");
}

template <typename Function>
Function* Next(Function*, const char* name) {
  return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

// Mesa finds these two functions before those of the C library. Its thread then acts as if it were
// interrupted between signalling the end of a scene and unlocking it, and the game as if it were after each
// unlocking.
extern "C" int pthread_cond_broadcast(pthread_cond_t* condition) {
  static auto* const broadcast = Next(pthread_cond_broadcast, "pthread_cond_broadcast");
  hasSignalled = isMesaInterrupted && IsOfMesa(pthread_self());
  return broadcast(condition);
}

extern "C" int pthread_mutex_unlock(pthread_mutex_t* mutex) {
  static auto* const unlock = Next(pthread_mutex_unlock, "pthread_mutex_unlock");
  if (std::exchange(hasSignalled, false)) {
    std::this_thread::sleep_for(20ms);
    if (__asan_address_is_poisoned(mutex) != 0) hasUnlockedFreedMemory = true;
  }
  const int result = unlock(mutex);
  if (isGameInterrupted && !IsOfMesa(pthread_self())) std::this_thread::sleep_for(2ms);
  return result;
}

namespace kelpo {

// Draws the ground, a map into a picture of its own, and screens with this map, as in each frame of a match.
TEST(SoftwareRendering, MesaUnlocksNoFreedMemory) {
  setenv("LP_NUM_THREADS", "1", 1);  // several threads would wait for each other
  TestPicture picture(1024, 1024);
  const Rect all{0, 0, 1024, 1024};
  const auto map = std::make_shared<Texture>(16, 16);
  DrawList ground = picture.List, screens = picture.List;
  DrawSprite(ground, *Sprite::Whole(Texture::White()), {}, all, Color::White);
  DrawSprite(screens, *Sprite::Whole(Texture::White()), {}, {0, 0, 9, 9}, Color::White);
  DrawSprite(screens, *Sprite::Whole(map), {}, {9, 0, 9, 9}, Color::White);
  isMesaInterrupted = true;
  for (int frame = 0; frame < 10; ++frame) {
    const bool isWaiting = frame % 2 == 0;  // until Mesa is done with the ground and the map
    isGameInterrupted = !isWaiting;
    picture.Screen.Draw(ground, {.Area = all, .Background = Color::White});
    picture.Screen.Draw(ground, {.Area = all, .Background = Color::White, .Target = map.get()});
    if (isWaiting) std::this_thread::sleep_for(60ms);
    isGameInterrupted = true;
    picture.Screen.Draw(screens, {.Area = all});
    isGameInterrupted = false;
    picture.Screen.Show();
  }
  isMesaInterrupted = false;
  EXPECT_FALSE(hasUnlockedFreedMemory);
}

}  // namespace kelpo

#endif
