#pragma once

namespace kelpo {

class Container;
class Player;
struct UserProfileEntry;

// Makes a participant of an account: his profile with all that he is equipped with, his scores, his input,
// and his player, who is dead and waits to be placed. Whoever calls it says when the profile is `Connected`.
Player& JoinMatch(Container& match, const UserProfileEntry& account);

}  // namespace kelpo
