#include "server/PlayersFile.h"

#include <SQLiteCpp/Statement.h>
#include <SQLiteCpp/Transaction.h>
#include <fmt/format.h>
#include <sqlite3.h>

#include <fstream>
#include <stdexcept>
#include <utility>
#include <vector>

#include "foundation/LogManager.h"
#include "machine/Files.h"
#include "machine/LockFile.h"

namespace kelpo {
namespace {

constexpr int Version = 1;  // of the table
constexpr const char* Table = R"(
  CREATE TABLE players (
    id      INTEGER PRIMARY KEY AUTOINCREMENT,
    login   BLOB NOT NULL UNIQUE,
    role    INTEGER NOT NULL DEFAULT 0,
    name    TEXT NOT NULL UNIQUE COLLATE NOCASE,
    profile TEXT NOT NULL CHECK (json_valid(profile))
  ) STRICT)";

// Creates the file if it's missing. Only its owner may read it; SQLite gives files beside it the same rights.
const std::filesystem::path& CreateIfMissing(const std::filesystem::path& file) {
  if (!std::filesystem::exists(file)) WriteFile(file, std::string_view(), FileAccess::Owner);
  return file;
}

bool IsDamaged(const std::filesystem::path& file) {
  try {
    SQLite::Database database(file.string(), SQLite::OPEN_READWRITE);
    return database.execAndGet("PRAGMA quick_check").getString() != "ok";
  } catch (const SQLite::Exception& error) {
    if (error.getErrorCode() == SQLITE_NOTADB || error.getErrorCode() == SQLITE_CORRUPT) return true;
    throw;
  }
}

void CreateTable(SQLite::Database& players) {
  SQLite::Transaction transaction(players);
  players.exec(Table);
  players.exec(fmt::format("PRAGMA user_version = {}", Version));
  transaction.commit();
}

// Tries two places, as either may be damaged.
std::int64_t LastIdIn(SQLite::Database& broken) {
  try {
    return broken.execAndGet("SELECT max(seq) FROM sqlite_sequence").getInt64();
  } catch (const SQLite::Exception&) {
    return broken.execAndGet("SELECT max(id) FROM players").getInt64();
  }
}

// Reads the players one by one, and leaves out those that are damaged.
std::vector<PlayerRow> ReadUndamagedPlayers(const std::filesystem::path& file) {
  std::vector<PlayerRow> rows;
  try {
    SQLite::Database players(file.string(), SQLite::OPEN_READWRITE);
    players.exec("PRAGMA writable_schema = ON");  // or SQLite refuses to read a file whose end is missing
    const std::int64_t last = LastIdIn(players);
    for (std::int64_t id = 1; id <= last; ++id) {
      try {
        SQLite::Statement player(players, "SELECT login, role, name, profile FROM players WHERE id = ?");
        player.bind(1, id);
        if (!player.executeStep()) continue;
        rows.push_back({id, player.getColumn(0).getString(), player.getColumn(1).getInt(),
                        player.getColumn(2).getString(), player.getColumn(3).getString()});
      } catch (const SQLite::Exception&) {  // this player is lost
      }
    }
  } catch (const SQLite::Exception&) {  // all players are lost
  }
  return rows;
}

// Inserts the players that aren't there yet, and returns how many these were.
int AddMissing(SQLite::Database& players, const std::vector<PlayerRow>& rows) {
  int added = 0;
  for (const PlayerRow& row : rows) {
    try {
      Insert(players, row);
      ++added;
    } catch (const SQLite::Exception& error) {
      if (error.getErrorCode() != SQLITE_CONSTRAINT) throw;
    }
  }
  return added;
}

std::filesystem::path CopyOf(const std::filesystem::path& file) { return file.string() + ".copy"; }

// Collects all players in a new file. Returns how many come from the damaged file, and how many from the last
// copy.
std::pair<int, int> Rescue(const std::filesystem::path& broken, const std::filesystem::path& into) {
  std::filesystem::remove(into);
  try {
    SQLite::Database players(CreateIfMissing(into).string(), SQLite::OPEN_READWRITE);
    CreateTable(players);
    SQLite::Transaction transaction(players);
    const int last = AddMissing(players, ReadUndamagedPlayers(broken));
    const int old = AddMissing(players, ReadUndamagedPlayers(CopyOf(broken)));
    transaction.commit();
    return {last, old};
  } catch (const SQLite::Exception& error) {
    std::filesystem::remove(into);
    throw std::runtime_error(
        fmt::format("{} is damaged. Restoring its players needs more space on the disk: {}.", broken.string(),
                    error.what()));
  }
}

std::filesystem::path RenameDamaged(const std::filesystem::path& file) {
  std::filesystem::path aside = file.string() + ".broken1";
  for (int i = 2; std::filesystem::exists(aside); ++i) aside = file.string() + fmt::format(".broken{}", i);
  for (const char* end : {"", "-wal", "-shm"}) {
    if (std::filesystem::exists(file.string() + end))
      std::filesystem::rename(file.string() + end, aside.string() + end);
  }
  return aside;
}

// Where a repair collects the players.
std::filesystem::path DraftOf(const std::filesystem::path& file) { return file.string() + ".draft"; }

// Puts the complete draft in the place of the damaged file. Returns the damaged file's new name.
std::filesystem::path ReplaceDamaged(const std::filesystem::path& file) {
  std::filesystem::path aside = RenameDamaged(file);
  std::filesystem::rename(DraftOf(file), file);
  return aside;
}

// Finishes a repair that was interrupted after the damaged file had been renamed. Otherwise, the server would
// create an empty file and lose all players.
const std::filesystem::path& FinishRepair(const std::filesystem::path& file) {
  if (std::filesystem::exists(file) || !std::filesystem::exists(DraftOf(file))) return file;
  ReplaceDamaged(file);
  Warn(LogOf<PlayersFile>(), "Finished an interrupted repair of " + file.string());
  return file;
}

// Repairs the file if it is damaged. The damaged file stays in its place until the new one is complete.
const std::filesystem::path& RepairIfDamaged(const std::filesystem::path& file) {
  if (!IsDamaged(CreateIfMissing(file))) return file;
  const auto [last, old] = Rescue(file, DraftOf(file));
  const std::filesystem::path aside = ReplaceDamaged(file);
  Error(LogOf<PlayersFile>(),
        fmt::format("{} was damaged and has been renamed to {}. Restored {} players from it, and {} from the "
                    "last copy.",
                    file.string(), aside.string(), last, old));
  return file;
}

void Prepare(SQLite::Database& players) {
  // SQLite opens a read-only file without an error, but the server couldn't save any change.
  if (sqlite3_db_readonly(players.getHandle(), "main") != 0)
    throw std::runtime_error(fmt::format("{} can't be written.", players.getFilename()));
  const int version = players.execAndGet("PRAGMA user_version").getInt();
  if (version > Version) {
    throw std::runtime_error(
        fmt::format("{} was written by a newer version of the server.", players.getFilename()));
  }
  if (version == 0) CreateTable(players);  // before WAL mode, so that HasTable finds it in the file itself
  players.exec("PRAGMA journal_mode = WAL");
  players.exec("PRAGMA synchronous = FULL");  // a change is on the disk when its transaction ends
}

// Searches the first page, where SQLite keeps the statements that created the tables. Opening the file by
// SQLite could change it, and it may belong to another program.
bool HasTable(const std::filesystem::path& file) {
  std::string page(4096, '\0');
  std::ifstream content(file, std::ios::binary);
  if (!content.is_open() && exists(symlink_status(file)))
    throw std::runtime_error(fmt::format("{} can't be read. Does it belong to another user?", file.string()));
  content.read(page.data(), std::streamsize(page.size()));
  return page.find("login   BLOB NOT NULL UNIQUE") != page.npos;
}

}  // namespace

bool PlayersFile::ExistsIn(const std::filesystem::path& folder) {
  const std::filesystem::path file = folder / Name;
  std::error_code ignored;
  const bool isEmpty = file_size(file, ignored) == 0;  // after a first start on a full disk
  return isEmpty || HasTable(file) || HasTable(CopyOf(file));
}

PlayersFile::PlayersFile(const std::filesystem::path& file)
    : Lock(LockFile(CreateIfMissing(FinishRepair(file)))),
      Database(RepairIfDamaged(file).string(), SQLite::OPEN_READWRITE, 5000) {
  Prepare(Database);
  Copy();
  // A change waits while another program writes to the file, and all later ones wait with it. So give up
  // soon.
  Database.setBusyTimeout(100);
  Info(LogOf<PlayersFile>(), "Players file: " + file.string());
}

void PlayersFile::Copy() {
  const std::filesystem::path to = CopyOf(Database.getFilename()), draft = to.string() + ".draft";
  try {
    std::filesystem::remove(draft);
    SQLite::Statement copy(Database, "VACUUM INTO ?");
    copy.bind(1, CreateIfMissing(draft).string());
    copy.exec();
    if (IsDamaged(draft)) throw std::runtime_error("A player's profile is damaged.");
    std::filesystem::rename(draft, to);
  } catch (const std::exception& error) {
    Warn(LogOf<PlayersFile>(),
         "Can't copy the players file, so the last copy stays. If the file is damaged, restart the server to "
         "repair it.",
         error);
    // An incomplete draft would take the last space of a full disk, which the players' profiles need.
    std::error_code ignored;
    for (const char* end : {"", "-journal"}) std::filesystem::remove(draft.string() + end, ignored);
  }
}

void Insert(SQLite::Database& players, const PlayerRow& row) {
  SQLite::Statement insert(players,
                           "INSERT INTO players (id, login, role, name, profile) VALUES (?, ?, ?, ?, ?)");
  insert.bind(1, row.Id);
  insert.bindNoCopy(2, row.Login.data(), int(row.Login.size()));
  insert.bind(3, row.Role);
  insert.bind(4, row.Name);
  insert.bind(5, row.Profile);
  insert.exec();
}

}  // namespace kelpo
