#pragma once

#include <SQLiteCpp/Database.h>

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

namespace kelpo {

// Where all players stand. It is made if there is none. A broken one is put aside, and whoever can be read in
// it comes along; the others are as they were at the last start, of which a copy is kept.
struct PlayersFile {
  static constexpr const char* Name = "players.db";

  // One of a newer version is an error, and so are one that another server uses, and a broken one while the
  // disk is full.
  explicit PlayersFile(const std::filesystem::path& file);

  // A server kept its players there before, be it in a file that is broken now.
  static bool IsIn(const std::filesystem::path& folder);

  const std::shared_ptr<void> Reserved;  // nobody else may use it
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
