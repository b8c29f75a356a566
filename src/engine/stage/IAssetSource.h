#pragma once

#include <memory>
#include <string_view>
#include <typeinfo>

#include "foundation/Value.h"

namespace kelpo {

// Finds the assets that templates name.
class IAssetSource {
 public:
  virtual ~IAssetSource() = default;

  // Returns a std::shared_ptr<T>, with the T of `type`; an empty value if there is no such asset.
  virtual Value FindAsset(const std::type_info& type, std::string_view name) = 0;

  template <typename T>
  std::shared_ptr<T> Find(std::string_view name) {  // null when there is none
    const Value found = FindAsset(typeid(T), name);
    return found.IsEmpty() ? nullptr : found.As<std::shared_ptr<T>>();
  }
};

}  // namespace kelpo
