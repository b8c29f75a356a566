#pragma once

#include <optional>
#include <string>

namespace kelpo {

class BaseDataFacade;

// What is inconsistent in the definitions, first found first; nothing when all is well.
std::optional<std::string> ValidateDefs(const BaseDataFacade& defs);

// A new player must own what is equipped from the start.
std::optional<std::string> ValidateInitialInventory(const BaseDataFacade& defs);

// Without one of these a match couldn't begin or go on; with too many collectors it would never end.
std::optional<std::string> ValidateLevels(const BaseDataFacade& defs);

}  // namespace kelpo
