#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

#include "protocol/ConnectionMessages.h"
#include "protocol/UserProfileEntry.h"
#include "server/PlayersFile.h"

namespace kelpo {

// Stores the profiles of all players in one file. The disk can be slow, so the file is only used on another
// thread: it does all requests that have gathered since its last transaction in the next one. A request's
// callback is called when the change is on the disk, where it survives even a power failure.
class ProfileStore {
 public:
  // Runs `work` on another thread, and then `done` on the thread that uses the store.
  using Background = std::function<void(std::function<void()> work, std::function<void()> done)>;
  static void RunAtOnce(const std::function<void()>& work, const std::function<void()>& done) {
    work();
    done();
  }

  explicit ProfileStore(const std::filesystem::path& file, Background background = RunAtOnce);
  // Does the requests that still wait, without calling back. The other thread must have ended.
  ~ProfileStore();

  struct Account {
    UserRoleCode Role{};
    UserProfileEntry Profile;
  };
  enum class Outcome { Done, NameTaken, Failed };
  // `account` is what is stored now: if the request failed, it's unchanged. Null if there is no such player,
  // or if the profile can't be read.
  using Callback = std::function<void(Outcome outcome, const Account* account)>;
  // Runs on the other thread, so it must use only what it has captured by value. May be called twice.
  using Change = std::function<void(UserProfileEntry&)>;

  // An id for the next player who registers; never returns the same twice.
  std::int64_t NewId() { return ++_lastId; }

  // A name is taken whatever its case.
  void Register(const Secret& token, const Account& account, Callback done = {});

  // Finds an account by its login token, of which only a hash is stored. If the profile is damaged, the
  // player may register again, and the damaged profile stays in the file for a repair.
  void Find(const Secret& token, Callback done);

  // With RetryLater, a change isn't lost if the disk is full: the profile is kept in memory, where later
  // requests find it, and is written with the next change or by the destructor.
  enum class IfDiskIsFull { Fail, RetryLater };
  // Changes the profile as it is stored when it's the request's turn, so that no earlier change is lost.
  void Update(std::int64_t player, Change change, Callback done = {},
              IfDiskIsFull ifDiskIsFull = IfDiskIsFull::Fail);

  // Copies all profiles to a second file, from which the next start restores damaged ones.
  void Copy() {
    _background([this] { _file.Copy(); }, [] {});
  }

 private:
  struct Request {
    std::function<void(Request&)> Do;  // throws if it fails
    Callback Done{};
    kelpo::ProfileStore::IfDiskIsFull IfDiskIsFull{};
    kelpo::ProfileStore::Outcome Outcome{};
    std::optional<Account> Stored{};   // the callback gets it
    std::optional<Account> Changed{};  // becomes `Stored` when the transaction ends
  };
  void Add(Request request);
  void Begin();
  bool HasWaiting();
  std::vector<Request> TakeWaiting();
  void AnswerFrom(std::size_t first, const std::shared_ptr<std::vector<Request>>& requests);
  static void Answer(const Request& request);

  // These run on the other thread.
  void DoAll(std::span<Request> requests);
  void DoAlone(Request& request);
  void DoInTransaction(std::span<Request> requests);
  static void Do(Request& request);
  std::optional<Account> Read(SQLite::Statement& query) const;
  void Write(const UserProfileEntry& profile);
  void WriteUnsaved();

  const Background _background;
  std::mutex _lock;
  std::vector<Request> _waiting;  // guarded by _lock
  bool _isBusy = false;

  PlayersFile _file;
  SQLite::Database& _database = _file.Database;
  std::int64_t _lastId;
  std::map<std::int64_t, UserProfileEntry> _unsaved;  // those to retry
};

}  // namespace kelpo
