#pragma once

#include <vector>

#include "foundation/DateTime.h"
#include "protocol/PlayerMessage.h"
#include "server/BotMaker.h"

namespace kelpo {

class GameServer;

// The players who wait for a match. It begins when there are four; bots fill the empty places.
//
// Friends who want to play together press "Battle!" some seconds apart. So bots make room for them:
// - A player who comes takes the place of a waiting bot, and delays the next one.
// - No bot takes the last place while another player may still come: somebody from the last match of a
//   waiting player, or anybody who has just played. Otherwise, one player of a whole class would play alone
//   with bots in each round.
// Nobody waits longer than `_latestBot` for that.
class MatchQueue {
 public:
  static constexpr std::size_t Places = 4;

  explicit MatchQueue(GameServer& server) : _server(server) {}

  void Enter(const UserProfileEntry& player);
  bool Leave(std::int64_t player);  // false: not waiting, or the match has already begun
  void ShowSticker(std::int64_t player, int sticker);
  void Update();

 private:
  void RemoveBotFor(const UserProfileEntry& player);
  void Add(UserProfileEntry player);
  template <typename TWork>
  void Try(TWork work);
  void SendToAll(PlayerMessage&& message);
  void SendWaitingPlayers();
  bool IsPlayerOnTheWay() const;

  GameServer& _server;
  BotMaker _bots;
  std::vector<UserProfileEntry> _waiting;
  DateTime _nextBot;
  DateTime _latestBot;  // from then on, nothing delays bots: 25 s after the queue's first player, by default
};

}  // namespace kelpo
