#pragma once

#include <optional>
#include <string>

namespace kelpo {

class BaseDataFacade;
struct DefinitionsDto;

// What is inconsistent in the definitions, first found first; nothing when all is well.
std::optional<std::string> ValidateDefs(const BaseDataFacade& defs);

// The first number with which no game can be played, as it would take for ever or all memory. A client asks
// this of every server, and nothing else: the rest is the server's business.
std::optional<std::string> ValidateNumbers(const DefinitionsDto& definitions);

// A new player must own what is equipped from the start.
std::optional<std::string> ValidateInitialInventory(const BaseDataFacade& defs);

// Without one of these no match could begin with the item, or nobody could upgrade it.
std::optional<std::string> ValidateItems(const BaseDataFacade& defs);

// Without one of these a match couldn't begin or go on; with too many collectors it would never end.
std::optional<std::string> ValidateLevels(const BaseDataFacade& defs);

}  // namespace kelpo
