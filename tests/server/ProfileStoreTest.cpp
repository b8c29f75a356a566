#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <fstream>

#include "engine/FailingDisk.h"
#include "engine/TempFolder.h"
#include "engine/machine/ChooseDataFolder.h"
#include "engine/machine/Files.h"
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

TEST(ProfileStore, KeepsProfilesAcrossRestarts) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  {
    ProfileStore store(file);
    EXPECT_FALSE(store.Find("anna's phone"));
    EXPECT_EQ(store.NewId(), 1);
    EXPECT_TRUE(store.Register("anna's phone", UserRoleCode::Admin, Named(1, "Anna")));
    EXPECT_FALSE(store.Register("another", {}, Named(store.NewId(), "ANNA"))) << "one name in two cases";
    EXPECT_TRUE(store.Register("bob's", {}, Named(store.NewId(), "Bobby")));
    EXPECT_FALSE(store.Save(Named(3, "anna")));
    const UserProfileEntry both[] = {Named(1, "Annabel"), Named(9, "Nobody")};
    EXPECT_THROW(store.Save(both), std::runtime_error);
  }
  ProfileStore store(file);
  EXPECT_EQ(store.Find("anna's phone")->Role, UserRoleCode::Admin);
  EXPECT_TRUE(store.Find("anna's phone")->Profile == Named(1, "Anna"))
      << "either both changes are saved or none";
  EXPECT_EQ(store.NewId(), 4);

  std::ifstream content(file, std::ios::binary);
  const std::string bytes(std::istreambuf_iterator<char>(content), {});
  EXPECT_EQ(bytes.find("anna's phone"), std::string::npos) << "a login in clear text";
  EXPECT_EQ(std::filesystem::status(file).permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST(ProfileStore, RenamesDamagedFilesAndRejectsNewerOnes) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  std::ofstream(file) << "this was a file of players once, and is no more";
  ProfileStore(file).Register("a", {}, Named(1, "Anna"));
  EXPECT_TRUE(std::filesystem::exists(file.string() + ".broken1"));

  SQLite::Database(file.string(), SQLite::OPEN_READWRITE).exec("PRAGMA user_version = 2");
  EXPECT_THROW(ProfileStore{file}, std::runtime_error);
}

constexpr int Crowd = 300;

void RegisterCrowd(ProfileStore& store) {
  for (int id = 1; id <= Crowd; ++id)
    store.Register("phone " + std::to_string(id), {}, Named(id, ("Player " + std::to_string(id)).c_str()));
}

int CountCrowd(ProfileStore& store) {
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
    ProfileStore store(file);
    RegisterCrowd(store);
    EXPECT_THROW(ProfileStore{file}, std::runtime_error) << "another server has it";
  }
  DamagePageWith("Player 150", file);

  ProfileStore store(file);
  const int rescued = CountCrowd(store);
  EXPECT_GT(rescued, 250);
  EXPECT_LT(rescued, Crowd);
  EXPECT_EQ(store.NewId(), Crowd + 1);
}

TEST(ProfileStore, ChangesNothingIfTheDiskIsFullDuringARescue) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  RegisterCrowd(*std::make_unique<ProfileStore>(file));
  ProfileStore{file};  // makes a copy
  DamagePageWith("Player 150", file);

  std::signal(SIGXFSZ, SIG_IGN);
  const auto limitFiles = [](rlim_t bytes) {
    const rlimit size{bytes, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &size);
  };
  limitFiles(64 * 1024);
  EXPECT_THROW(ProfileStore{file}, std::runtime_error);
  limitFiles(RLIM_INFINITY);

  ProfileStore store(file);
  EXPECT_EQ(CountCrowd(store), Crowd);
}

// Damages the header, without which nothing in the file can be read.
TEST(ProfileStore, RestoresPlayersFromTheCopyOfTheLastStart) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  ProfileStore(file).Register("a", {}, Named(1, "Anna"));
  ProfileStore(file).Register("b", {}, Named(2, "Bobby"));
  DamagePageWith("SQLite format", file);
  ProfileStore store(file);
  EXPECT_TRUE(store.Find("a")->Profile == Named(1, "Anna"));
  EXPECT_FALSE(store.Find("b"));
}

TEST(ProfileStore, RecognizesItsFolderByEitherFile) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  SQLite::Database(file.string(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE)
      .exec("CREATE TABLE players (name TEXT, goals INTEGER)");
  EXPECT_FALSE(PlayersFile::ExistsIn(folder.Path())) << "another program has players, too";

  WriteFile(file, "");
  EXPECT_TRUE(PlayersFile::ExistsIn(folder.Path())) << "a first start on a full disk leaves this";
  const ProfileStore store(file);
  EXPECT_TRUE(PlayersFile::ExistsIn(folder.Path()));
  DamagePageWith("SQLite format", file);
  EXPECT_TRUE(PlayersFile::ExistsIn(folder.Path()));
  std::filesystem::remove(file.string() + ".copy");
  EXPECT_FALSE(PlayersFile::ExistsIn(folder.Path()));
}

TEST(ProfileStore, LetsPlayersWithADamagedProfileRegisterAgain) {
  const TempFolder folder;
  ProfileStore store(folder.Path() / "players.db");
  store.Register("a", {}, Named(store.NewId(), "Anna"));
  store.Register("b", {}, Named(store.NewId(), "Bobby"));
  SQLite::Database disk(folder.Path() / "players.db", SQLite::OPEN_READWRITE);
  disk.exec("UPDATE players SET profile = '{\"Level\": \"?\"}' WHERE id = 1");
  EXPECT_FALSE(store.Find(1));
  EXPECT_FALSE(store.Find("a"));
  EXPECT_TRUE(store.Register("a", {}, Named(store.NewId(), "Anna"))) << "the name is free again";
  EXPECT_EQ(store.Find("a")->Profile.Id, 3);
  EXPECT_EQ(store.Find("b")->Profile.Name, "Bobby");
  EXPECT_EQ(disk.execAndGet("SELECT name FROM players WHERE id = 1").getString(), "damaged player 1");
}

// Stores one change after the other, and writes the number of each stored one to the pipe `done`.
[[noreturn]] void SaveForEver(const std::filesystem::path& file, int done) {
  ProfileStore store(file);
  UserProfileEntry both[] = {Named(1, "Anna"), Named(2, "Bobby")};
  for (int change = store.Find(1)->Resources.At(ResourceType::Kelpos) + 1;; ++change) {
    for (UserProfileEntry& profile : both) profile.Resources[ResourceType::Kelpos] = change;
    store.Save(both);
    if (write(done, &change, sizeof change) != sizeof change) _exit(1);
  }
}

TEST(ProfileStore, LosesNothingWhenItIsKilled) {
  const TempFolder folder;
  const auto file = folder.Path() / "players.db";
  ProfileStore(file).Register("a", {}, Named(1, "Anna"));
  ProfileStore(file).Register("b", {}, Named(2, "Bobby"));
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

    ProfileStore store(file);
    const int kept = store.Find(1)->Resources.At(ResourceType::Kelpos);
    EXPECT_GE(kept, last);
    EXPECT_TRUE(*store.Find(2) == [&] {
      UserProfileEntry expected = Named(2, "Bobby");
      expected.Resources[ResourceType::Kelpos] = kept;
      return expected;
    }());
  }
}

std::array<UserProfileEntry, 2> BothWith(int kelpos) {
  std::array both{Named(1, "Anna"), Named(2, "Bobby")};
  for (UserProfileEntry& profile : both) profile.Resources[ResourceType::Kelpos] = kelpos;
  return both;
}

void Pay(ProfileStore& store, int kelpos) {
  for (const UserProfileEntry& profile : BothWith(0)) {
    if (!store.Find(profile.Name)) store.Register(profile.Name, {}, profile);
  }
  store.Save(BothWith(kelpos));
}

int KelposOf(const char* login, ProfileStore& store) {
  const auto account = store.Find(login);
  return account ? account->Profile.Resources.At(ResourceType::Kelpos) : 0;
}

std::filesystem::path PlayersIn(const std::filesystem::path& folder) {
  return ChooseDataFolder(folder, PlayersFile::ExistsIn) / PlayersFile::Name;
}

// Lets each operation on the disk fail in turn, while a server starts and saves changes: in a new folder,
// with the file of an earlier start, and with a damaged one, which it restores from the copy.
TEST(ProfileStore, LosesNothingWhenTheDiskFails) {
  const TempFolder empty, used, damaged;
  for (const TempFolder* folder : {&used, &damaged}) {
    Pay(*std::make_unique<ProfileStore>(PlayersIn(folder->Path())), 1);
    ProfileStore{PlayersIn(folder->Path())};  // makes the copy
  }
  DamagePageWith("SQLite format", PlayersIn(damaged.Path()));

  for (const TempFolder* before : {&empty, &used, &damaged}) {
    FailEachOperation([&](DiskFailure failure, int n) {
      const TempFolder folder;
      std::filesystem::copy(before->Path(), folder.Path());
      const int savedBefore = before == &empty ? 0 : 1;
      int saved = savedBefore;
      int errors = 0;
      bool hasFailed = false;
      {
        const FailingDisk disk(folder.Path(), failure, n);
        std::unique_ptr<ProfileStore> store;
        for (int kelpos = 2; kelpos <= 3; ++kelpos) {
          try {
            if (store == nullptr) store = std::make_unique<ProfileStore>(PlayersIn(folder.Path()));
            Pay(*store, kelpos);
            saved = kelpos;
          } catch (const std::exception&) {
            ++errors;
          }
        }
        if (failure == DiskFailure::Full) {
          EXPECT_LE(errors, 1) << "the server doesn't recover";
          store->SaveOrRetryLater(BothWith(saved = 4));
        }
        store.reset();
        hasFailed = disk.HasFailed();
      }
      ProfileStore store(PlayersIn(folder.Path()));
      EXPECT_GE(KelposOf("Anna", store), failure == DiskFailure::PowerCut ? savedBefore : saved);
      EXPECT_EQ(KelposOf("Anna", store), KelposOf("Bobby", store));
      const char* damagedFile = before == &damaged ? "players.db.broken2" : "players.db.broken1";
      EXPECT_FALSE(std::filesystem::exists(folder.Path() / damagedFile)) << "the failure damaged the file";
      return hasFailed;
    });
  }
}

}  // namespace
}  // namespace kelpo
