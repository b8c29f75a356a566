#pragma once

#include <map>

#include "entities/MDictionary.h"

namespace kelpo {

enum class ResourceType : std::int32_t;

// What a participant brings from his account.
class ProfileData final : public Entity {
 public:
  Property<std::int64_t> Id{this, "Id", Replicated};
  Property<std::string> Name{this, "Name", Replicated};
  Property<int> Body{this, "Body", Replicated};                               // his skin
  Property<MDictionary<int, int>*> Inventory{this, "Inventory", Replicated};  // item to level, in his order

  std::map<ResourceType, int> Resources;
};

}  // namespace kelpo
