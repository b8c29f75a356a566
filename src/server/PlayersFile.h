#pragma once

#include <SQLiteCpp/Database.h>

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

namespace kelpo {

// The database file with all players; created if it doesn't exist. A damaged file is put aside, and all
// players that can be read are moved to a new one. The others are restored from the last copy.
struct PlayersFile {
  static constexpr const char* Name = "players.db";

  // Throws if the file is of a newer version, in use by another server, or read-only, or if it is damaged and
  // the disk is full.
  explicit PlayersFile(const std::filesystem::path& file);

  // Whether a server has used this folder before, even if its file is empty or damaged now. Throws if the
  // file can't be read: an unreadable one must not be taken for another program's.
  static bool ExistsIn(const std::filesystem::path& folder);

  // Copies all players for a repair, unless one is damaged: the last copy may still have them undamaged. The
  // constructor does this, too.
  void Copy();

  const std::shared_ptr<void> Lock;
  SQLite::Database Database;
};

struct PlayerRow {
  std::int64_t Id;
  std::string Login;  // hashed
  int Role;
  std::string Name;
  std::string Profile;  // as JSON
};
void Insert(SQLite::Database& players, const PlayerRow& row);

}  // namespace kelpo
