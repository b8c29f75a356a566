#include "server/ProfileStore.h"

#include <SQLiteCpp/Statement.h>
#include <SQLiteCpp/Transaction.h>
#include <fmt/format.h>
#include <openssl/evp.h>
#include <sqlite3.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "foundation/LogManager.h"
#include "protocol/Form.h"
#include "protocol/Json.h"

namespace kelpo {
namespace {

constexpr std::size_t MaxAnswersAtOnce = 100;  // takes some milliseconds

std::string HashOf(const std::string& text) {
  unsigned char hash[32];
  if (EVP_Digest(text.data(), text.size(), hash, nullptr, EVP_sha256(), nullptr) != 1)
    throw std::runtime_error("Can't hash the login token.");
  return {std::begin(hash), std::end(hash)};
}

}  // namespace

ProfileStore::ProfileStore(const std::filesystem::path& file, Background background) try
    : _background(std::move(background)),
      _file(file),
      _lastId(_database.execAndGet("SELECT coalesce(max(seq), 0) FROM sqlite_sequence").getInt64()) {
} catch (const SQLite::Exception& error) {
  throw std::runtime_error(fmt::format("Can't use {}: {}. Is the disk full?", file.string(), error.what()));
}

ProfileStore::~ProfileStore() {
  std::vector<Request> requests = TakeWaiting();
  requests.push_back({[this](Request&) { WriteUnsaved(); }});
  DoAll(requests);
}

// ---- Requests

void ProfileStore::Register(const Secret& token, const Account& account, Callback done) {
  Add({[this, token, account](Request& request) {
         const UserProfileEntry& profile = account.Profile;
         Insert(_database, {profile.Id, HashOf(token), int(account.Role), profile.Name, ToJson(profile)});
         request.Changed = account;
       },
       std::move(done)});
}

void ProfileStore::Find(const Secret& token, Callback done) {
  Add({[this, token](Request& request) {
         const std::string login = HashOf(token);
         SQLite::Statement query(_database, "SELECT id, role, profile FROM players WHERE login = ?");
         query.bindNoCopy(1, login.data(), int(login.size()));
         request.Stored = Read(query);
         if (request.Stored || !query.hasRow()) return;
         query.reset();
         // Frees the login and the name of a damaged profile. The new name is longer than any player's, so it
         // can't be taken.
         SQLite::Statement free(
             _database,
             "UPDATE players SET login = randomblob(32), name = 'damaged player ' || id WHERE login = ?");
         free.bindNoCopy(1, login.data(), int(login.size()));
         free.exec();
       },
       std::move(done)});
}

void ProfileStore::Update(std::int64_t player, Change change, Callback done, IfDiskIsFull ifDiskIsFull) {
  Add({[this, player, change = std::move(change)](Request& request) {
         SQLite::Statement query(_database, "SELECT id, role, profile FROM players WHERE id = ?");
         query.bind(1, player);
         request.Stored = Read(query);
         if (!request.Stored) return void(request.Outcome = Outcome::Failed);
         request.Changed = request.Stored;
         change(request.Changed->Profile);
         if (request.Changed->Profile != request.Stored->Profile) Write(request.Changed->Profile);
       },
       std::move(done), ifDiskIsFull});
}

void ProfileStore::Add(Request request) {
  {
    const std::lock_guard guard(_lock);
    _waiting.push_back(std::move(request));
  }
  Begin();
}

void ProfileStore::Begin() {
  if (_isBusy || !HasWaiting()) return;
  _isBusy = true;
  const auto requests = std::make_shared<std::vector<Request>>();
  _background(
      [this, requests] {
        *requests = TakeWaiting();
        DoAll(*requests);
      },
      [this, requests] { AnswerFrom(0, requests); });
}

// Answers some of the requests, and lets the matches' ticks run before it goes on with the others.
void ProfileStore::AnswerFrom(std::size_t first, const std::shared_ptr<std::vector<Request>>& requests) {
  const std::size_t end = std::min(first + MaxAnswersAtOnce, requests->size());
  for (std::size_t i = first; i < end; ++i) Answer((*requests)[i]);
  if (end < requests->size()) return _background([] {}, [=, this] { AnswerFrom(end, requests); });
  _isBusy = false;
  Begin();
}

bool ProfileStore::HasWaiting() {
  const std::lock_guard guard(_lock);
  return !_waiting.empty();
}

// An error in a callback doesn't keep the others from being called.
void ProfileStore::Answer(const Request& request) {
  if (!request.Done) return;
  try {
    request.Done(request.Outcome, request.Stored ? &*request.Stored : nullptr);
  } catch (const std::exception& error) {
    Error(LogOf<ProfileStore>(), "The answer to a request failed.", error);
  }
}

std::vector<ProfileStore::Request> ProfileStore::TakeWaiting() {
  const std::lock_guard guard(_lock);
  return std::exchange(_waiting, {});
}

// ---- On the other thread

void ProfileStore::DoAll(std::span<Request> requests) {
  try {
    DoInTransaction(requests);
  } catch (const std::exception&) {
    // One request may be the reason, and even a full disk can be read.
    for (Request& request : requests) DoAlone(request);
  }
}

void ProfileStore::DoAlone(Request& request) {
  try {
    return DoInTransaction({&request, 1});
  } catch (const std::exception& error) {
    Error(LogOf<ProfileStore>(), "Can't read or store a profile.", error);
  }
  request.Outcome = Outcome::Failed;
  if (request.IfDiskIsFull == IfDiskIsFull::Fail || !request.Changed) return;
  const UserProfileEntry& profile = request.Changed->Profile;
  Info(LogOf<ProfileStore>(), fmt::format("Will store player {} with the next change", profile.Id));
  _unsaved[profile.Id] = profile;
  request.Stored = request.Changed;
}

// Does all requests or none. Throws if that fails.
void ProfileStore::DoInTransaction(std::span<Request> requests) {
  auto unsaved = _unsaved;
  try {
    SQLite::Transaction transaction(_database);
    for (Request& request : requests) Do(request);
    transaction.commit();
  } catch (const std::exception&) {
    _unsaved = std::move(unsaved);
    throw;
  }
  for (Request& request : requests) {
    if (request.Outcome == Outcome::Done && request.Changed) request.Stored = std::move(request.Changed);
  }
}

void ProfileStore::Do(Request& request) {
  request.Outcome = Outcome::Done;
  request.Stored = request.Changed = std::nullopt;
  try {
    request.Do(request);
  } catch (const SQLite::Exception& error) {  // it has undone only this change
    if (error.getExtendedErrorCode() != SQLITE_CONSTRAINT_UNIQUE) throw;
    request.Outcome = Outcome::NameTaken;
  }
}

std::optional<ProfileStore::Account> ProfileStore::Read(SQLite::Statement& query) const {
  if (!query.executeStep()) return {};
  const std::int64_t id = query.getColumn(0).getInt64();
  const auto role = static_cast<UserRoleCode>(query.getColumn(1).getInt());
  if (const auto newer = _unsaved.find(id); newer != _unsaved.end()) return Account{role, newer->second};
  try {
    Account account{role, FromJson<UserProfileEntry>(query.getColumn(2).getString())};
    account.Profile.Id = id;
    return account;
  } catch (const InvalidJson& error) {
    Error(LogOf<ProfileStore>(), fmt::format("The stored profile of player {} is damaged.", id), error);
    return {};
  }
}

void ProfileStore::Write(const UserProfileEntry& profile) {
  WriteUnsaved();  // first, as one of them may be an older version of this profile
  SQLite::Statement update(_database, "UPDATE players SET name = ?, profile = ? WHERE id = ?");
  update.bind(1, profile.Name);
  update.bind(2, ToJson(profile));
  update.bind(3, profile.Id);
  update.exec();
}

void ProfileStore::WriteUnsaved() {
  for (const auto& [id, profile] : std::exchange(_unsaved, {})) Write(profile);
}

}  // namespace kelpo
