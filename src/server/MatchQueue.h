#pragma once

#include <vector>

#include "foundation/DateTime.h"
#include "protocol/PlayerMessage.h"
#include "server/BotMaker.h"

namespace kelpo {

class GameServer;

// The players who wait for a match. It begins when there are four; bots fill the empty places.
//
// Friends who want to play together press "Battle!" some seconds apart. So each player who comes takes the
// place of a waiting bot, and delays the next one.
class MatchQueue {
 public:
  static constexpr std::size_t Places = 4;

  explicit MatchQueue(GameServer& server) : _server(server) {}

  void Enter(const UserProfileEntry& player);
  bool Leave(std::int64_t player);  // false: not waiting, or the match has already begun
  void ShowSticker(std::int64_t player, int sticker);
  void Update();

 private:
  void Add(UserProfileEntry player);
  template <typename TWork>
  void Try(TWork work);
  void SendToAll(PlayerMessage&& message);
  void SendWaitingPlayers();

  GameServer& _server;
  BotMaker _bots;
  std::vector<UserProfileEntry> _waiting;
  DateTime _nextBot;
  // The next bot isn't delayed beyond this, or players who leave and come again could keep the others
  // waiting. Four who come one after the other never reach it.
  DateTime _latestBot;
};

}  // namespace kelpo
