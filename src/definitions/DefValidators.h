#pragma once

#include <optional>
#include <string>

namespace kelpo {

class BaseDataFacade;
struct DefinitionsDto;

// These functions describe the first fault that they find, or return nothing if there is none.

// Finds what would spoil a match or the menus. Calls the other functions, too.
std::optional<std::string> ValidateDefs(const BaseDataFacade& defs);

// Finds numbers with which the game would hang or run out of memory. This is the only one that a client calls
// for the definitions of a server.
std::optional<std::string> ValidateNumbers(const DefinitionsDto& definitions);

// A new player must own the items that are equipped at the start.
std::optional<std::string> ValidateInitialInventory(const BaseDataFacade& defs);

}  // namespace kelpo
