#include "server/MatchQueue.h"

#include <algorithm>

#include "definitions/ConfigurationOfServer.h"
#include "foundation/LogManager.h"
#include "server/GameServer.h"

namespace kelpo {
namespace {

TimeSpan BotDelay(bool isFirst) {
  const BotServiceConfig& config = GlobalConfiguration::Server().BotService;
  return std::chrono::milliseconds(isFirst ? config.WaitFirstInterval : config.WaitNextInterval);
}

bool IsBot(const UserProfileEntry& player) { return player.Id < 0; }

// The part of a profile that other players may see.
UserProfileEntry VisiblePart(const UserProfileEntry& player) {
  UserProfileEntry visible;
  visible.Id = player.Id;
  visible.Name = player.Name;
  visible.Level = player.Level;
  visible.InventorySlot = player.InventorySlot;
  visible.Resources[ResourceType::Rating] = player.Resources.ValueOr(ResourceType::Rating, 0);
  return visible;
}

}  // namespace

void MatchQueue::Enter(const UserProfileEntry& player) {
  const DateTime now = _server.Clock.Now();
  const TimeSpan delay = BotDelay(true);
  if (_waiting.empty()) _latestBot = now + 5 * delay;
  _nextBot = std::min(now + delay, _latestBot);
  RemoveBotFor(player);
  Try([&] { Add(player); });
}

// Removes a bot that looks like this player, or else any other one.
void MatchQueue::RemoveBotFor(const UserProfileEntry& player) {
  const auto isTwin = [&](const UserProfileEntry& it) {
    return IsBot(it) && it.InventorySlot->Skin == player.InventorySlot->Skin;
  };
  auto bot = std::ranges::find_if(_waiting, isTwin);
  if (bot == _waiting.end()) bot = std::ranges::find_if(_waiting, IsBot);
  if (bot != _waiting.end()) _waiting.erase(bot);
}

// Runs `work`. If it throws, no match can begin, and all waiting players return to the menu.
template <typename TWork>
void MatchQueue::Try(TWork work) {
  try {
    work();
  } catch (const std::exception& error) {
    Error(LogOf<MatchQueue>(), "A match couldn't start.", error);
    for (const UserProfileEntry& player : std::exchange(_waiting, {})) {
      if (PlayerSession* session = _server.Find(player.Id)) session->Room.ReturnToMenu();
    }
  }
}

void MatchQueue::Add(UserProfileEntry player) {
  _waiting.push_back(std::move(player));
  SendWaitingPlayers();
  if (_waiting.size() < Places) return;
  _server.Matches.Begin(_waiting, _server.Schedule.Level());
  _waiting.clear();
}

bool MatchQueue::Leave(std::int64_t player) {
  if (std::erase_if(_waiting, [&](const auto& waiting) { return waiting.Id == player; }) == 0) return false;
  // If only bots are left, nobody needs a match.
  if (std::ranges::all_of(_waiting, IsBot)) _waiting.clear();
  SendWaitingPlayers();
  return true;
}

void MatchQueue::ShowSticker(std::int64_t player, int sticker) {
  ShowStickerResponse message;
  message.UserId = int(player);
  message.StickerId = sticker;
  SendToAll(std::move(message));
}

void MatchQueue::Update() {
  const DateTime now = _server.Clock.Now();
  if (_waiting.empty() || now < _nextBot) return;
  const bool isLastPlace = _waiting.size() + 1 == Places;
  if (isLastPlace && now < _latestBot && IsPlayerOnTheWay()) return;
  _nextBot += BotDelay(false);
  Try([this] { Add(_bots.Make(_waiting)); });
}

// Returns true if a player is between two matches who has just played, or was in the last match of a waiting
// player.
bool MatchQueue::IsPlayerOnTheWay() const {
  const auto wasWith = [this](std::int64_t player) {
    return std::ranges::any_of(_waiting, [&](const UserProfileEntry& waiting) {
      const PlayerSession* session = _server.Find(waiting.Id);
      return session != nullptr && std::ranges::count(session->Room.PlayersOfLastMatch(), player) > 0;
    });
  };
  return _server.HasPlayer([&](const PlayerSession& player) {
    return player.Room.IsBetweenMatches() && (player.Room.HasJustPlayed() || wasWith(player.UserId()));
  });
}

void MatchQueue::SendWaitingPlayers() {
  MatchMakingQueueChangedResponse message;
  message.Players = Empty;
  for (const UserProfileEntry& player : _waiting) message.Players.push_back(VisiblePart(player));
  SendToAll(std::move(message));
}

void MatchQueue::SendToAll(PlayerMessage&& message) {
  for (const UserProfileEntry& player : std::vector(_waiting)) _server.Send(player.Id, message);
}

}  // namespace kelpo
