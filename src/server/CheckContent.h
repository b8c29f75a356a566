#pragma once

#include <filesystem>

namespace kelpo {

class GameServer;

// People edit the definitions, and some of their mistakes would show only when others play. These functions
// find them when a server starts, and throw an invalid_argument that says what to change.

// Finds definitions that can't be played, and pictures and sounds that they name and the resources lack. An
// empty path: doesn't look for these.
void CheckContent(const std::filesystem::path& resources);

// Lets bots begin a match in each scheduled level: many faults show only there, such as obstacles without a
// size. Only logs a warning if some players get into a level, and others don't.
void TryLevels(GameServer& server);

}  // namespace kelpo
