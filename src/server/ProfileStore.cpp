#include "server/ProfileStore.h"

#include <SQLiteCpp/Statement.h>
#include <SQLiteCpp/Transaction.h>
#include <fmt/format.h>
#include <openssl/evp.h>
#include <sqlite3.h>

#include <array>

#include "engine/machine/Files.h"
#include "engine/machine/Reserve.h"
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
    if (error.getErrorCode() == SQLITE_NOTADB || error.getErrorCode() == SQLITE_CORRUPT) return true;
    throw std::runtime_error(
        fmt::format("{} can't be used: {}. Is the disk full?", file.string(), error.what()));
  }
}

// A broken file gets another name, which is returned.
std::filesystem::path PutAside(const std::filesystem::path& file) {
  if (!IsBroken(Touched(file))) return {};
  std::filesystem::path aside = file;
  for (int i = 1; std::filesystem::exists(aside); ++i) aside = file.string() + fmt::format(".broken{}", i);
  for (const char* end : {"", "-wal", "-shm"}) {
    if (std::filesystem::exists(file.string() + end))
      std::filesystem::rename(file.string() + end, aside.string() + end);
  }
  return aside;
}

// Either place may be what is broken.
std::int64_t LastIdIn(SQLite::Database& broken) {
  try {
    return broken.execAndGet("SELECT max(seq) FROM sqlite_sequence").getInt64();
  } catch (const SQLite::Exception&) {
    return broken.execAndGet("SELECT max(id) FROM players").getInt64();
  }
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
    : _reserved(Reserve(Touched(file))),
      _broken(PutAside(file)),
      _database(Touched(file).string(), SQLite::OPEN_READWRITE, 5000) {
  Prepare();
  const std::filesystem::path copy = file.string() + ".copy";
  if (!_broken.empty()) {
    const int rescued = Rescue(_broken), old = Rescue(copy);
    Error(LogOf<ProfileStore>(),
          fmt::format("{} is broken; it is {} now. {} players were rescued, and {} are as they were at the "
                      "last start.",
                      file.string(), _broken.string(), rescued, old));
  }
  Copy(copy);
  _lastId = _database.execAndGet("SELECT coalesce(max(seq), 0) FROM sqlite_sequence").getInt64();
}

ProfileStore::~ProfileStore() {
  if (!_unsaved.empty()) Keep({});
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
}

std::optional<ProfileStore::Account> ProfileStore::Find(const Secret& token) {
  const Hash login = HashOf(token);
  SQLite::Statement query(_database, "SELECT id, role, profile FROM players WHERE login = ?");
  query.bindNoCopy(1, login.data(), int(login.size()));
  if (!query.executeStep()) return {};
  const std::int64_t id = query.getColumn(0).getInt64();
  if (auto profile = Read(id, query.getColumn(2).getString()))
    return Account{static_cast<UserRoleCode>(query.getColumn(1).getInt()), std::move(*profile)};
  query.reset();
  // Longer than any player's name.
  SQLite::Statement free(
      _database, "UPDATE players SET login = randomblob(32), name = 'damaged player ' || id WHERE id = ?");
  free.bind(1, id);
  free.exec();
  return {};
}

std::optional<UserProfileEntry> ProfileStore::Find(std::int64_t id) {
  SQLite::Statement query(_database, "SELECT profile FROM players WHERE id = ?");
  query.bind(1, id);
  if (!query.executeStep()) return {};
  return Read(id, query.getColumn(0).getString());
}

std::optional<UserProfileEntry> ProfileStore::Read(std::int64_t id, const std::string& stored) const {
  if (const auto newer = _unsaved.find(id); newer != _unsaved.end()) return newer->second;
  try {
    auto profile = FromJson<UserProfileEntry>(stored);
    profile.Id = id;
    return profile;
  } catch (const InvalidJson& error) {
    Error(LogOf<ProfileStore>(), fmt::format("The profile of {} is damaged.", id), error);
    return {};
  }
}

bool ProfileStore::Register(const Secret& token, UserRoleCode role, const UserProfileEntry& profile) {
  const Hash login = HashOf(token);
  return Change([&] {
    Insert(profile.Id, {login.begin(), login.end()}, static_cast<int>(role), profile.Name, ToJson(profile));
  });
}

void ProfileStore::Insert(std::int64_t id, const std::string& login, int role, const std::string& name,
                          const std::string& profile) {
  SQLite::Statement insert(_database,
                           "INSERT INTO players (id, login, role, name, profile) VALUES (?, ?, ?, ?, ?)");
  insert.bind(1, id);
  insert.bindNoCopy(2, login.data(), int(login.size()));
  insert.bind(3, role);
  insert.bind(4, name);
  insert.bind(5, profile);
  insert.exec();
}

// One by one, as each of them may be what is broken.
int ProfileStore::Rescue(const std::filesystem::path& from) {
  int rescued = 0;
  try {
    SQLite::Database broken(from.string(), SQLite::OPEN_READWRITE);
    const std::int64_t last = LastIdIn(broken);
    SQLite::Transaction transaction(_database);
    for (std::int64_t id = 1; id <= last; ++id) {
      try {
        SQLite::Statement player(broken, "SELECT login, role, name, profile FROM players WHERE id = ?");
        player.bind(1, id);
        if (!player.executeStep()) continue;
        Insert(id, player.getColumn(0).getString(), player.getColumn(1).getInt(),
               player.getColumn(2).getString(), player.getColumn(3).getString());
        ++rescued;
      } catch (const SQLite::Exception&) {  // this one is lost, or here already
      }
    }
    transaction.commit();
  } catch (const SQLite::Exception&) {  // all are
  }
  return rescued;
}

void ProfileStore::Copy(const std::filesystem::path& to) {
  try {
    const std::filesystem::path draft = to.string() + ".draft";
    std::filesystem::remove(draft);
    SQLite::Statement copy(_database, "VACUUM INTO ?");
    copy.bind(1, Touched(draft).string());
    copy.exec();
    std::filesystem::rename(draft, to);
  } catch (const std::exception& error) {
    Warn(LogOf<ProfileStore>(), "The players can't be copied.", error);
  }
}

bool ProfileStore::Save(std::span<const UserProfileEntry> profiles) {
  const bool isSaved = Change([&] {
    SQLite::Transaction transaction(_database);
    SQLite::Statement update(_database, "UPDATE players SET name = ?, profile = ? WHERE id = ?");
    const auto save = [&update](const UserProfileEntry& profile) {
      update.bind(1, profile.Name);
      update.bind(2, ToJson(profile));
      update.bind(3, profile.Id);
      if (update.exec() != 1) throw std::runtime_error("The player isn't registered.");
      update.reset();
    };
    for (const auto& [id, profile] : _unsaved) save(profile);
    for (const UserProfileEntry& profile : profiles) save(profile);
    transaction.commit();
  });
  if (isSaved) _unsaved.clear();
  return isSaved;
}

void ProfileStore::Keep(std::span<const UserProfileEntry> profiles) {
  for (const UserProfileEntry& profile : profiles) _unsaved[profile.Id] = profile;
  try {
    Save(std::span<const UserProfileEntry>());
  } catch (const std::exception& error) {
    Error(LogOf<ProfileStore>(), fmt::format("{} profiles can't be stored yet.", _unsaved.size()), error);
  }
}

}  // namespace kelpo
