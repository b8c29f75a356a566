#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>

#include "engine/machine/TcpServer.h"
#include "server/Economy.h"
#include "server/Guest.h"
#include "server/MatchQueue.h"
#include "server/Matches.h"
#include "server/ProfileStore.h"
#include "server/Schedule.h"

namespace kelpo {

// The game server: accounts, menus, the queue and matches. One loop on one thread does it all, so nothing in
// it is locked; only matches think on others, too. The definitions and the configuration must hold before it
// begins.
class GameServer final : private ITcpServerListener {
 public:
  struct Options {
    std::string Address = "127.0.0.1";
    int Port = 0;  // 0: any free one
    std::filesystem::path DataFolder;
    UserRoleCode Role{};  // of who registers
  };

  GameServer(const Options& options, const MakeTcpServer& makeServer, const IClock& clock);
  ~GameServer() override;

  int Port() const { return _network->Port(); }
  void Run(TimeSpan atMost);  // one round of the loop

  // Ends the matches that run as they stand, which pays their players, and lets nobody in any more. It takes
  // them a moment to hear of it: then it has closed.
  void Close();
  bool HasClosed() const { return Clock.Now() >= _closes; }

  // For those who work in here.
  const IClock& Clock;
  ProfileStore Store;
  class Economy Economy;
  class Schedule Schedule;
  MatchQueue Queue{*this};
  class Matches Matches{*this};

  UserRoleCode RoleOfNewcomers() const { return _role; }
  // For one who may register. If he doesn't, the next one has it: a match has only numbers of 32 bits.
  std::int64_t NewUserId();
  bool MayRegister(const std::string& origin);
  void OnLoggedIn(Guest& guest);           // whoever was here as the same player leaves
  Guest* Find(std::int64_t player) const;  // null when he isn't here
  // A bot, or somebody who isn't here, hears nothing.
  void Send(std::int64_t player, PlayerMessage& message);
  void SendToAll(PlayerMessage&& message);

 private:
  void OnConnected(int connection) override;
  void OnReceived(int connection, std::span<const std::byte> bytes) override;
  void OnDisconnected(int connection) override;

  // What goes wrong with one guest ends his connection, and nothing else.
  template <typename TWork>
  void Try(int connection, TWork work);
  void LookAround();

  const UserRoleCode _role;
  std::map<int, std::unique_ptr<Guest>> _guests;      // by connection
  std::unordered_map<std::int64_t, Guest*> _players;  // those who are logged in
  std::set<std::int64_t> _unusedIds;
  std::unique_ptr<ITcpServer> _network;
  std::map<std::string, DateTime> _registered;  // by origin: how much of his time he has used up
  DateTime _lastLook;
  DateTime _closes = LastDateTime;
  int _day = Schedule.Today().CurrentScheduleIndex;
};

}  // namespace kelpo
