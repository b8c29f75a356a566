#pragma once

#include <string_view>
#include <typeinfo>

#include "foundation/Value.h"

namespace kelpo {

// Finds the assets that templates name.
class IAssetSource {
 public:
  virtual ~IAssetSource() = default;

  // A std::shared_ptr<T> for the asked T; an empty value when there is no such asset.
  virtual Value FindAsset(const std::type_info& type, std::string_view name) = 0;
};

}  // namespace kelpo
