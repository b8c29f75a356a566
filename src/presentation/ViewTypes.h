#pragma once

#include <string>

#include "entities/WireName.h"
#include "match/ModelPool.h"
#include "presentation/View.h"

namespace kelpo {

// Registers view classes, and the pools of pooled ones. A class must be registered before a view of it can be
// created.
template <typename... TView>
void AddViews() {
  Types().Add<AnyView>("KelpoView.View");
  const auto add = []<typename T>(T*) {
    Types().Add<T>("KelpoView." + std::string(TypeOf<T>().Name())).template Base<AnyView>();
    if constexpr (requires(T it) { it.Pool; }) AddGenericTypes<ModelPool<T>>();
  };
  (add(static_cast<TView*>(nullptr)), ...);
}

}  // namespace kelpo
