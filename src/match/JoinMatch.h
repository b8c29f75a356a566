#pragma once

#include <cstdint>

#include "entities/NetId.h"

namespace kelpo {

class Container;
class Player;
struct UserProfileEntry;

// By which number the owner of an account takes part. Accounts have longer ones: one that doesn't fit is an
// error.
NetId NetIdOf(std::int64_t accountId);

// Makes a participant of an account: his profile with all that he is equipped with, his scores, his input,
// and his player, who is dead and waits to be placed. Whoever calls it says when the profile is `Connected`.
Player& JoinMatch(Container& match, const UserProfileEntry& account);

}  // namespace kelpo
