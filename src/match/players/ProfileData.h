#pragma once

#include <map>

#include "entities/MDictionary.h"

namespace kelpo {

enum class ResourceType : std::int32_t;

// The part of an account that is needed in a match.
class ProfileData final : public Entity {
 public:
  Property<std::int64_t> Id{this, "Id", Replicated};
  Property<std::string> Name{this, "Name", Replicated};
  Property<int> Body{this, "Body", Replicated};                               // the id of the skin
  Property<MDictionary<int, int>*> Inventory{this, "Inventory", Replicated};  // equipped items: id to level

  std::map<ResourceType, int> Resources;
};

}  // namespace kelpo
