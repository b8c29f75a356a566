#pragma once

#include <memory>

#include "foundation/Coroutine.h"
#include "machine/Loading.h"

namespace kelpo {

// Makes a coroutine wait until something is loaded: co_yield Until(servers);
template <typename T>
YieldData Until(std::shared_ptr<Loading<T>> loading) {
  constexpr auto wait = [](std::shared_ptr<Loading<T>> waited) -> Generator<float> {
    while (!waited->IsDone()) co_yield 0.0f;
  };
  return wait(std::move(loading));
}

}  // namespace kelpo
