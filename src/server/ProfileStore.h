#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <span>
#include <string>

#include "protocol/ConnectionMessages.h"
#include "protocol/UserProfileEntry.h"
#include "server/PlayersFile.h"

namespace kelpo {

// Stores the profiles of all players in one file. A change is written completely or not at all, and is safe
// when the call returns, even if the server is killed then. Only a power failure can undo the latest changes:
// waiting for the disk each time would delay all matches.
class ProfileStore {
 public:
  explicit ProfileStore(const std::filesystem::path& file);
  ~ProfileStore();

  struct Account {
    UserRoleCode Role{};
    UserProfileEntry Profile;
  };
  // Finds an account by its login token, of which only a hash is stored. Returns nothing if the player never
  // registered or the profile is damaged. In the latter case the player may register again, and the damaged
  // profile stays in the file for a repair.
  std::optional<Account> Find(const Secret& token);

  std::optional<UserProfileEntry> Find(std::int64_t id);

  // An id for the next player who registers; never returns the same twice.
  std::int64_t NewId() { return ++_lastId; }

  // These return false if the name is taken, whatever its case, and throw on any other failure.
  bool Register(const Secret& token, UserRoleCode role, const UserProfileEntry& profile);
  bool Save(const UserProfileEntry& profile) { return Save(std::span(&profile, 1)); }
  bool Save(std::span<const UserProfileEntry> profiles);  // all of them or none
  // Stores changes that players have already been told about. If the disk is full, the profiles are kept in
  // memory, where Find sees them, and are written with the next change or by the destructor.
  void SaveOrRetryLater(std::span<const UserProfileEntry> profiles);

 private:
  std::optional<UserProfileEntry> Read(std::int64_t id, const std::string& stored) const;

  PlayersFile _file;
  SQLite::Database& _database = _file.Database;
  std::int64_t _lastId;
  std::map<std::int64_t, UserProfileEntry> _unsaved;
};

}  // namespace kelpo
