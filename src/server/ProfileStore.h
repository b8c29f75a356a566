#pragma once

#include <SQLiteCpp/Database.h>

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "protocol/ConnectionMessages.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

// All players' progress, in one file. A change is in it when the call returns, whole or not at all, even if
// the server is killed then. Only a power failure can take back the changes of the last moments: to wait for
// the disk each time would hold up all matches.
class ProfileStore {
 public:
  // Makes the file if there is none. A broken one is put aside, and whoever can be read in it comes along;
  // the others are as they were at the last start, of which a copy is kept. One of a newer version is an
  // error, and so is one that another server uses.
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
  void Prepare();
  int Rescue(const std::filesystem::path& from);  // how many
  void Copy(const std::filesystem::path& to);
  std::optional<UserProfileEntry> Read(std::int64_t id, const std::string& stored) const;
  void Insert(std::int64_t id, const std::string& login, int role, const std::string& name,
              const std::string& profile);

  const std::shared_ptr<void> _reserved;  // nobody else may use the file
  const std::filesystem::path _broken;    // what was put aside now
  SQLite::Database _database;
  std::int64_t _lastId = 0;
  std::map<std::int64_t, UserProfileEntry> _unsaved;
};

}  // namespace kelpo
