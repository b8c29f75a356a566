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

// All players' progress, in one file. A change is in it when the call returns, whole or not at all, even if
// the server is killed then. Only a power failure can take back the changes of the last moments: to wait for
// the disk each time would hold up all matches.
class ProfileStore {
 public:
  explicit ProfileStore(const std::filesystem::path& file);
  ~ProfileStore();

  struct Account {
    UserRoleCode Role{};
    UserProfileEntry Profile;
  };
  // What a device shows to log in is kept as a hash only. Nothing for one that never registered, or whose
  // profile is damaged: he begins anew, and it stays for whoever can mend it.
  std::optional<Account> Find(const Secret& token);

  std::optional<UserProfileEntry> Find(std::int64_t id);

  // For the next one who registers; given once.
  std::int64_t NewId() { return ++_lastId; }

  // False when somebody has this name already, in whatever case. Any other failure throws.
  bool Register(const Secret& token, UserRoleCode role, const UserProfileEntry& profile);
  bool Save(const UserProfileEntry& profile) { return Save(std::span(&profile, 1)); }
  bool Save(std::span<const UserProfileEntry> profiles);  // all of them or none
  // For what players have been told already. If the disk is full, it's tried again with each change and at
  // the end, and found here until then.
  void Keep(std::span<const UserProfileEntry> profiles);

 private:
  std::optional<UserProfileEntry> Read(std::int64_t id, const std::string& stored) const;

  PlayersFile _file;
  SQLite::Database& _database = _file.Database;
  std::int64_t _lastId;
  std::map<std::int64_t, UserProfileEntry> _unsaved;
};

}  // namespace kelpo
