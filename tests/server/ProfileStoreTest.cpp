#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <deque>
#include <fstream>
#include <functional>
#include <utility>

#include "machine/ChooseDataFolder.h"
#include "machine/Files.h"
#include "machine/fixtures/FailingDisk.h"
#include "machine/fixtures/TempFolder.h"
#include "protocol/Form.h"
#include "server/ProfileStore.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

UserProfileEntry Named(std::int64_t id, const char* name) {
  UserProfileEntry profile;
  profile.Id = id;
  profile.Name = name;
  profile.Resources[ResourceType::Kelpos] = 5;
  profile.Inventories[2008] = {3, 0, 7};
  profile.ResourceExpireTime[ResourceType::BattlePointsBP] = ParseDateTime("2026-12-28T00:00:00Z");
  return profile;
}

// Does its work when the test calls Work, in one transaction. Some functions do this by themselves.
class TestStore : public ProfileStore {
 public:
  explicit TestStore(const std::filesystem::path& file)
      : ProfileStore(file, [this](auto work, auto done) {
          _job = [=] {
            work();
            done();
          };
        }) {}

  void Work() {
    while (_job) std::exchange(_job, nullptr)();
  }

  bool Register(const std::string& login, UserRoleCode role, const UserProfileEntry& profile) {
    Outcome result{};
    ProfileStore::Register(Secret(login), {role, profile},
                           [&](Outcome outcome, const Account*) { result = outcome; });
    Work();
    return result == Outcome::Done;
  }
  bool Save(const UserProfileEntry& profile) {
    Outcome result{};
    Update(
        profile.Id, [&](UserProfileEntry& stored) { stored = profile; },
        [&](Outcome outcome, const Account*) { result = outcome; });
    Work();
    return result == Outcome::Done;
  }
  std::optional<Account> Find(const std::string& login) {
    std::optional<Account> found;
    ProfileStore::Find(Secret(login), [&](Outcome, const Account* account) {
      if (account != nullptr) found = *account;
    });
    Work();
    return found;
  }

 private:
  std::function<void()> _job;
};

TEST(ProfileStore, KeepsProfilesAcrossRestarts) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  {
    TestStore store(file);
    EXPECT_FALSE(store.Find("anna's phone"));
    EXPECT_EQ(store.NewId(), 1);
    EXPECT_TRUE(store.Register("anna's phone", UserRoleCode::Admin, Named(1, "Anna")));
    EXPECT_FALSE(store.Register("another", {}, Named(store.NewId(), "ANNA"))) << "one name in two cases";
    EXPECT_TRUE(store.Register("bob's", {}, Named(store.NewId(), "Bobby")));
    EXPECT_FALSE(store.Save(Named(3, "anna")));
    EXPECT_FALSE(store.Save(Named(9, "Nobody")));
  }
  TestStore store(file);
  EXPECT_EQ(store.Find("anna's phone")->Role, UserRoleCode::Admin);
  EXPECT_TRUE(store.Find("anna's phone")->Profile == Named(1, "Anna"));
  EXPECT_EQ(store.NewId(), 4);

  std::ifstream content(file, std::ios::binary);
  const std::string bytes(std::istreambuf_iterator<char>(content), {});
  EXPECT_EQ(bytes.find("anna's phone"), std::string::npos) << "a login in clear text";
  EXPECT_EQ(std::filesystem::status(file).permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

// All answers at once would delay the ticks of matches.
TEST(ProfileStore, LetsOthersRunBetweenManyAnswers) {
  const TempFolder folder;
  std::deque<std::function<void()>> jobs;
  ProfileStore store(folder.Path() / "players.db", [&jobs](auto work, auto done) {
    jobs.emplace_back([=] {
      work();
      done();
    });
  });
  int answers = 0, most = 0;
  for (int i = 0; i < 1000; ++i) store.Find(Secret("a"), [&](auto, auto) { ++answers; });
  while (!jobs.empty()) {
    const int before = answers;
    jobs.front()();
    jobs.pop_front();
    most = std::max(most, answers - before);
  }
  EXPECT_EQ(answers, 1000);
  EXPECT_LT(most, 200);
}

TEST(ProfileStore, RenamesDamagedFilesAndRejectsNewerOnes) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  std::ofstream(file) << "this was a file of players once, and is no more";
  TestStore(file).Register("a", {}, Named(1, "Anna"));
  EXPECT_TRUE(std::filesystem::exists(file.string() + ".broken1"));

  SQLite::Database(file.string(), SQLite::OPEN_READWRITE).exec("PRAGMA user_version = 2");
  EXPECT_THROW(TestStore{file}, std::runtime_error);
}

constexpr int Crowd = 300;

void RegisterCrowd(TestStore& store) {
  for (int id = 1; id <= Crowd; ++id)
    store.Register("phone " + std::to_string(id), {}, Named(id, ("Player " + std::to_string(id)).c_str()));
}

int CountCrowd(TestStore& store) {
  int count = 0;
  for (int id = 1; id <= Crowd; ++id) count += store.Find("phone " + std::to_string(id)).has_value();
  return count;
}

void DamagePageWith(const char* text, const std::filesystem::path& file) {
  constexpr std::size_t Page = 4096;
  std::string content = ReadText(file);
  content.replace(content.find(text) / Page * Page, Page, std::string(Page, '?'));
  WriteFile(file, content);
}

TEST(ProfileStore, RescuesUndamagedPlayers) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  {
    TestStore store(file);
    RegisterCrowd(store);
    EXPECT_THROW(TestStore{file}, std::runtime_error) << "another server has it";
  }
  DamagePageWith("Player 150", file);

  TestStore store(file);
  const int rescued = CountCrowd(store);
  EXPECT_GT(rescued, 250);
  EXPECT_LT(rescued, Crowd);
  EXPECT_EQ(store.NewId(), Crowd + 1);
}

TEST(ProfileStore, RescuesPlayersFromAFileWhoseEndIsMissing) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  RegisterCrowd(*std::make_unique<TestStore>(file));
  resize_file(file, file_size(file) / 2);
  TestStore store(file);
  EXPECT_GT(CountCrowd(store), Crowd / 3);
}

// The error that a start causes while no file can become larger than this, as on a full disk.
std::string ErrorWithFilesUpTo(rlim_t bytes, const std::filesystem::path& file) {
  std::signal(SIGXFSZ, SIG_IGN);
  const auto limitFiles = [](rlim_t size) {
    const rlimit limit{size, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &limit);
  };
  limitFiles(bytes);
  std::string error;
  try {
    TestStore{file};
  } catch (const std::runtime_error& thrown) {
    error = thrown.what();
  }
  limitFiles(RLIM_INFINITY);
  return error;
}

TEST(ProfileStore, NamesTheFileIfTheDiskIsFull) {
  const TempFolder folder;
  for (const int kilobytes : {1, 10, 30}) {
    const auto file = folder.Path() / fmt::format("players{}.db", kilobytes);
    EXPECT_THAT(ErrorWithFilesUpTo(kilobytes * 1024, file), testing::HasSubstr(file.string()));
  }
}

TEST(ProfileStore, ChangesNothingIfTheDiskIsFullDuringARescue) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  RegisterCrowd(*std::make_unique<TestStore>(file));
  TestStore{file};  // makes a copy
  DamagePageWith("Player 150", file);
  EXPECT_NE(ErrorWithFilesUpTo(64 * 1024, file), "");

  TestStore store(file);
  EXPECT_EQ(CountCrowd(store), Crowd);
}

// Damages the header, without which nothing in the file can be read.
TEST(ProfileStore, RestoresPlayersFromTheCopyOfTheLastStart) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  TestStore(file).Register("a", {}, Named(1, "Anna"));
  TestStore(file).Register("b", {}, Named(2, "Bobby"));
  DamagePageWith("SQLite format", file);
  TestStore store(file);
  EXPECT_TRUE(store.Find("a")->Profile == Named(1, "Anna"));
  EXPECT_FALSE(store.Find("b"));
}

TEST(ProfileStore, KeepsTheLastCopyOfAPlayerWhoseProfileIsDamagedNow) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  TestStore(file).Register("a", {}, Named(1, "Anna"));
  {
    TestStore store(file);
    SQLite::Database disk(file, SQLite::OPEN_READWRITE);
    disk.exec("PRAGMA ignore_check_constraints = ON");
    disk.exec("UPDATE players SET profile = '?' || substr(profile, 2)");
    store.Copy();
    store.Work();
  }
  EXPECT_TRUE(TestStore(file).Find("a")->Profile == Named(1, "Anna"));
}

TEST(ProfileStore, RecognizesItsFolderByEitherFile) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  SQLite::Database(file.string(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE)
      .exec("CREATE TABLE players (name TEXT, goals INTEGER)");
  EXPECT_FALSE(PlayersFile::ExistsIn(folder.Path())) << "another program has players, too";

  WriteFile(file, "");
  EXPECT_TRUE(PlayersFile::ExistsIn(folder.Path())) << "a first start on a full disk leaves this";
  const TestStore store(file);
  EXPECT_TRUE(PlayersFile::ExistsIn(folder.Path()));
  DamagePageWith("SQLite format", file);
  EXPECT_TRUE(PlayersFile::ExistsIn(folder.Path()));
  std::filesystem::remove(file.string() + ".copy");
  EXPECT_FALSE(PlayersFile::ExistsIn(folder.Path()));

  std::filesystem::remove(file);
  std::filesystem::create_symlink(file, file);
  EXPECT_ANY_THROW(PlayersFile::ExistsIn(folder.Path())) << "a file that can't be read may be a server's";
}

TEST(ProfileStore, LetsPlayersWithADamagedProfileRegisterAgain) {
  const TempFolder folder;
  TestStore store(folder.Path() / "players.db");
  store.Register("a", {}, Named(store.NewId(), "Anna"));
  store.Register("b", {}, Named(store.NewId(), "Bobby"));
  SQLite::Database disk(folder.Path() / "players.db", SQLite::OPEN_READWRITE);
  disk.exec("UPDATE players SET profile = '{\"Level\": \"?\"}' WHERE id = 1");
  EXPECT_FALSE(store.Save(Named(1, "Anna")));
  EXPECT_FALSE(store.Find("a"));
  EXPECT_TRUE(store.Register("a", {}, Named(store.NewId(), "Anna"))) << "the name is free again";
  EXPECT_EQ(store.Find("a")->Profile.Id, 3);
  EXPECT_EQ(store.Find("b")->Profile.Name, "Bobby");
  EXPECT_EQ(disk.execAndGet("SELECT name FROM players WHERE id = 1").getString(), "damaged player 1");
}

// Gives two players this many kelpos in one transaction. Returns true if the store has answered that it's
// done.
bool Pay(TestStore& store, int kelpos) {
  int done = 0;
  UserProfileEntry both[] = {Named(1, "Anna"), Named(2, "Bobby")};
  for (UserProfileEntry& player : both) {
    player.Resources[ResourceType::Kelpos] = 0;
    if (!store.Find(player.Name)) store.Register(player.Name, {}, player);
  }
  for (const UserProfileEntry& player : both) {
    store.Update(
        player.Id, [=](UserProfileEntry& it) { it.Resources[ResourceType::Kelpos] = kelpos; },
        [&](auto outcome, auto) { done += outcome == ProfileStore::Outcome::Done; });
  }
  store.Work();
  return done == 2;
}

int KelposOf(const char* login, TestStore& store) {
  const auto account = store.Find(login);
  return account ? account->Profile.Resources.At(ResourceType::Kelpos) : 0;
}

// Stores one change after the other, and writes the number of each stored one to the pipe `done`.
[[noreturn]] void SaveForEver(const std::filesystem::path& file, int done) {
  TestStore store(file);
  for (int change = KelposOf("Anna", store) + 1;; ++change) {
    if (!Pay(store, change) || write(done, &change, sizeof change) != sizeof change) _exit(1);
  }
}

TEST(ProfileStore, LosesNothingWhenItIsKilled) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  Pay(*std::make_unique<TestStore>(file), 1);
  for (int round = 0; round < Times(10); ++round) {
    int done[2];
    ASSERT_EQ(pipe(done), 0);
    const pid_t child = fork();
    if (child == 0) SaveForEver(file, done[1]);
    close(done[1]);
    int last = 0;
    for (int i = 0; i <= round % 7; ++i) ASSERT_EQ(read(done[0], &last, sizeof last), int(sizeof last));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (read(done[0], &last, sizeof last) == int(sizeof last)) {
    }
    close(done[0]);

    TestStore store(file);
    EXPECT_GE(KelposOf("Anna", store), last);
    EXPECT_EQ(KelposOf("Anna", store), KelposOf("Bobby", store));
  }
}

TEST(ProfileStore, OneRequestCantSpoilTheTransactionOfOthers) {
  const TempFolder folder;
  TestStore store(folder.Path() / "players.db");
  Pay(store, 1);
  std::string outcomes;
  const auto update = [&](std::int64_t player, ProfileStore::Change change) {
    store.Update(player, std::move(change), [&](auto outcome, const ProfileStore::Account* account) {
      outcomes += fmt::format("{} {}, ", int(outcome), account->Profile.Name);
    });
  };
  const auto pay = [](UserProfileEntry& profile) { ++profile.Resources[ResourceType::Kelpos]; };
  update(1, pay);
  update(2, [](UserProfileEntry& profile) { profile.Name = "ANNA"; });
  update(1, pay);
  store.Work();
  EXPECT_EQ(outcomes, "0 Anna, 1 Bobby, 0 Anna, ");
  EXPECT_EQ(KelposOf("Anna", store), 3);

  update(2, pay);
  update(1, [](UserProfileEntry&) { throw std::runtime_error("an error in the rules"); });
  update(1, pay);
  store.Work();
  EXPECT_EQ(outcomes, "0 Anna, 1 Bobby, 0 Anna, 0 Bobby, 2 Anna, 0 Anna, ");
  EXPECT_EQ(KelposOf("Bobby", store), 2);
}

// A reward is kept in memory while the disk is full, and neither replaces a later change nor is lost by it.
TEST(ProfileStore, KeepsARewardUntilItCanBeStored) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  auto store = std::make_unique<TestStore>(file);
  Pay(*store, 1);
  const auto add = [&](int kelpos, ProfileStore::IfDiskIsFull ifDiskIsFull) {
    const auto change = [=](UserProfileEntry& profile) { profile.Resources[ResourceType::Kelpos] += kelpos; };
    store->Update(1, change, {}, ifDiskIsFull);
    store->Work();
    return KelposOf("Anna", *store);
  };
  SQLite::Database disk(file, SQLite::OPEN_READWRITE);
  disk.exec("CREATE TRIGGER is_full BEFORE UPDATE ON players BEGIN SELECT RAISE(ABORT, 'full'); END");
  EXPECT_EQ(add(10, ProfileStore::IfDiskIsFull::RetryLater), 11);
  EXPECT_EQ(add(100, ProfileStore::IfDiskIsFull::Fail), 11);
  disk.exec("DROP TRIGGER is_full");
  EXPECT_EQ(add(1000, ProfileStore::IfDiskIsFull::Fail), 1011);
  store.reset();
  EXPECT_EQ(KelposOf("Anna", *std::make_unique<TestStore>(file)), 1011);
}

std::filesystem::path PlayersIn(const std::filesystem::path& folder) {
  return ChooseDataFolder(folder, PlayersFile::ExistsIn) / PlayersFile::Name;
}

// Lets each operation on the disk fail in turn, while a server starts and saves changes: in a new folder,
// with the file of an earlier start, and with a damaged one, which it restores from the copy.
TEST(ProfileStore, LosesNothingWhenTheDiskFails) {
  const TempFolder empty, used, damaged;
  for (const TempFolder* folder : {&used, &damaged}) {
    Pay(*std::make_unique<TestStore>(PlayersIn(folder->Path())), 1);
    TestStore{PlayersIn(folder->Path())};  // makes the copy
  }
  DamagePageWith("SQLite format", PlayersIn(damaged.Path()));

  for (const TempFolder* before : {&empty, &used, &damaged}) {
    FailEachOperation([&](DiskFailure failure, int n) {
      const TempFolder folder;
      std::filesystem::copy(before->Path(), folder.Path());
      int saved = before == &empty ? 0 : 1;
      int errors = 0;
      bool hasFailed = false;
      {
        const FailingDisk disk(folder.Path(), failure, n);
        std::unique_ptr<TestStore> store;
        for (int kelpos = 2; kelpos <= 4; ++kelpos) {
          try {
            if (store == nullptr) store = std::make_unique<TestStore>(PlayersIn(folder.Path()));
            if (Pay(*store, kelpos)) saved = kelpos;
          } catch (const std::exception&) {
            ++errors;
          }
        }
        if (failure == DiskFailure::Full) {
          EXPECT_LE(errors, 1) << "the server doesn't recover";
          EXPECT_EQ(saved, 4);
          EXPECT_FALSE(std::filesystem::exists(folder.Path() / "players.db.copy.draft"))
              << "it takes the space that profiles need";
        }
        store.reset();
        hasFailed = disk.HasFailed();
      }
      TestStore store(PlayersIn(folder.Path()));
      EXPECT_GE(KelposOf("Anna", store), saved) << "a change is lost that the store had answered";
      EXPECT_EQ(KelposOf("Anna", store), KelposOf("Bobby", store));
      const char* damagedFile = before == &damaged ? "players.db.broken2" : "players.db.broken1";
      EXPECT_FALSE(std::filesystem::exists(folder.Path() / damagedFile)) << "the failure damaged the file";
      return hasFailed;
    });
  }
}

}  // namespace
}  // namespace kelpo
