#include "server/ProfileStore.h"

#include <SQLiteCpp/Statement.h>
#include <SQLiteCpp/Transaction.h>
#include <fmt/format.h>
#include <openssl/evp.h>
#include <sqlite3.h>

#include <array>

#include "engine/machine/Files.h"
#include "foundation/LogManager.h"
#include "protocol/Json.h"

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

using Hash = std::array<unsigned char, 32>;

Hash HashOf(const std::string& text) {
  Hash hash;
  if (EVP_Digest(text.data(), text.size(), hash.data(), nullptr, EVP_sha256(), nullptr) != 1)
    throw std::runtime_error("The login can't be hashed.");
  return hash;
}

// Only its owner may read it: SQLite gives the files beside it the same rights.
const std::filesystem::path& Touched(const std::filesystem::path& file) {
  if (!std::filesystem::exists(file)) WriteFile(file, std::string_view(), FileAccess::Owner);
  return file;
}

bool IsBroken(const std::filesystem::path& file) {
  try {
    SQLite::Database database(file.string(), SQLite::OPEN_READWRITE);
    return database.execAndGet("PRAGMA quick_check").getString() != "ok";
  } catch (const SQLite::Exception& error) {
    if (error.getErrorCode() != SQLITE_NOTADB && error.getErrorCode() != SQLITE_CORRUPT) throw;
    return true;
  }
}

std::string Sound(const std::filesystem::path& file) {
  if (!IsBroken(Touched(file))) return file.string();
  std::filesystem::path aside = file;
  for (int i = 1; std::filesystem::exists(aside); ++i) aside = file.string() + fmt::format(".broken{}", i);
  Error(LogOf<ProfileStore>(), fmt::format("{} is broken. It goes on as {}.", file.string(), aside.string()));
  for (const char* end : {"", "-wal", "-shm"}) {
    if (std::filesystem::exists(file.string() + end))
      std::filesystem::rename(file.string() + end, aside.string() + end);
  }
  return Touched(file).string();
}

// Runs a change; false when a name is taken.
template <typename TChange>
bool Change(TChange change) {
  try {
    change();
    return true;
  } catch (const SQLite::Exception& error) {
    if (error.getExtendedErrorCode() != SQLITE_CONSTRAINT_UNIQUE) throw;
    return false;
  }
}

}  // namespace

ProfileStore::ProfileStore(const std::filesystem::path& file)
    : _database(Sound(file), SQLite::OPEN_READWRITE, 5000) {
  Prepare();
}

void ProfileStore::Prepare() {
  const int version = _database.execAndGet("PRAGMA user_version").getInt();
  if (version > Version) {
    throw std::runtime_error(
        fmt::format("{} comes from a newer version of the server.", _database.getFilename()));
  }
  _database.exec("PRAGMA journal_mode = WAL");
  _database.exec("PRAGMA synchronous = NORMAL");
  if (version == 0) {
    SQLite::Transaction transaction(_database);
    _database.exec(Table);
    _database.exec(fmt::format("PRAGMA user_version = {}", Version));
    transaction.commit();
  }
  _lastId = _database.execAndGet("SELECT coalesce(max(seq), 0) FROM sqlite_sequence").getInt64();
}

std::optional<ProfileStore::Account> ProfileStore::Find(const Secret& token) {
  const Hash login = HashOf(token);
  SQLite::Statement query(_database, "SELECT role, profile FROM players WHERE login = ?");
  query.bindNoCopy(1, login.data(), int(login.size()));
  if (!query.executeStep()) return {};
  return Account{static_cast<UserRoleCode>(query.getColumn(0).getInt()),
                 FromJson<UserProfileEntry>(query.getColumn(1).getString())};
}

std::optional<UserProfileEntry> ProfileStore::Find(std::int64_t id) {
  SQLite::Statement query(_database, "SELECT profile FROM players WHERE id = ?");
  query.bind(1, id);
  if (!query.executeStep()) return {};
  return FromJson<UserProfileEntry>(query.getColumn(0).getString());
}

bool ProfileStore::Register(const Secret& token, UserRoleCode role, const UserProfileEntry& profile) {
  const Hash login = HashOf(token);
  return Change([&] {
    SQLite::Statement insert(_database,
                             "INSERT INTO players (id, login, role, name, profile) VALUES (?, ?, ?, ?, ?)");
    insert.bind(1, profile.Id);
    insert.bindNoCopy(2, login.data(), int(login.size()));
    insert.bind(3, static_cast<int>(role));
    insert.bind(4, profile.Name);
    insert.bind(5, ToJson(profile));
    insert.exec();
  });
}

bool ProfileStore::Save(std::span<const UserProfileEntry> profiles) {
  return Change([&] {
    SQLite::Transaction transaction(_database);
    SQLite::Statement update(_database, "UPDATE players SET name = ?, profile = ? WHERE id = ?");
    for (const UserProfileEntry& profile : profiles) {
      update.bind(1, profile.Name);
      update.bind(2, ToJson(profile));
      update.bind(3, profile.Id);
      if (update.exec() != 1) throw std::runtime_error("The player isn't registered.");
      update.reset();
    }
    transaction.commit();
  });
}

}  // namespace kelpo
