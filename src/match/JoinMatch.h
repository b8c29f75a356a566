#pragma once

#include <cstdint>

#include "entities/NetId.h"

namespace kelpo {

class Container;
class Player;
struct UserProfileEntry;

// Returns the id that the owner of this account has in a match. It has only 32 bits: the upper ones of a
// larger account id, as another server may give, are left out.
NetId NetIdOf(std::int64_t accountId);

// Adds the owner of an account to a match: creates the profile with its equipment, scores and input, and the
// player, who is dead and waits to spawn. The caller later sets the profile's State to Connected.
Player& JoinMatch(Container& match, const UserProfileEntry& account);

}  // namespace kelpo
