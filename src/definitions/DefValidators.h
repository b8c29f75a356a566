#pragma once

namespace kelpo {

class BaseDataFacade;
struct DefinitionsDto;

// These functions throw an invalid_argument that describes the first fault that they find.

// Finds what would spoil a match or the menus. Calls the other functions, too.
void ValidateDefs(const BaseDataFacade& defs);

// Finds numbers with which the game would hang or run out of memory. This is the only one that a client calls
// for the definitions of a server.
void ValidateNumbers(const DefinitionsDto& definitions);

// A new player must own the items that are equipped at the start.
void ValidateInitialInventory(const BaseDataFacade& defs);

}  // namespace kelpo
