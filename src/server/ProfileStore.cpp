#include "server/ProfileStore.h"

#include <SQLiteCpp/Statement.h>
#include <SQLiteCpp/Transaction.h>
#include <fmt/format.h>
#include <openssl/evp.h>
#include <sqlite3.h>

#include <array>

#include "foundation/LogManager.h"
#include "protocol/Json.h"

namespace kelpo {
namespace {

using Hash = std::array<unsigned char, 32>;

Hash HashOf(const std::string& text) {
  Hash hash;
  if (EVP_Digest(text.data(), text.size(), hash.data(), nullptr, EVP_sha256(), nullptr) != 1)
    throw std::runtime_error("Can't hash the login token.");
  return hash;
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
    : _file(file),
      _lastId(_database.execAndGet("SELECT coalesce(max(seq), 0) FROM sqlite_sequence").getInt64()) {}

ProfileStore::~ProfileStore() {
  if (!_unsaved.empty()) SaveOrRetryLater({});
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
  // Frees the login and the name. The new name is longer than any player's, so it can't be taken.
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
    Error(LogOf<ProfileStore>(), fmt::format("The stored profile of player {} is damaged.", id), error);
    return {};
  }
}

bool ProfileStore::Register(const Secret& token, UserRoleCode role, const UserProfileEntry& profile) {
  const Hash login = HashOf(token);
  return Change([&] {
    Insert(_database, {profile.Id, {login.begin(), login.end()}, int(role), profile.Name, ToJson(profile)});
  });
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

void ProfileStore::SaveOrRetryLater(std::span<const UserProfileEntry> profiles) {
  for (const UserProfileEntry& profile : profiles) _unsaved[profile.Id] = profile;
  try {
    Save(std::span<const UserProfileEntry>());
  } catch (const std::exception& error) {
    Error(
        LogOf<ProfileStore>(),
        fmt::format("Can't save {} profiles yet. They will be saved with the next change.", _unsaved.size()),
        error);
  }
}

}  // namespace kelpo
