#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/contexts/ContextBase.h"
#include "client/contexts/PlayerDescriptor.h"
#include "protocol/MatchMessages.h"
#include "ui/Collections.h"

namespace kelpo {

// A player or bot who waits for the match.
struct MatchmakingPlayerData {
  std::int64_t Id = 0;     // negative: a bot
  bool IsCurrent = false;  // this client's own player
  std::string Name;
  int Rating = 0;
  std::shared_ptr<const kelpo::PlayerDescriptor> PlayerDescriptor;  // null if the equipment is unknown
};

struct MatchmakingStickerData {
  int Id = 0;
  std::string Icon;
  std::string Animation;
  std::string Skin;
};

struct MatchmakingStickerShowData {
  std::int64_t PlayerId = 0;
  int StickerId = 0;
};

// The queue for a match: the players in it, the stickers that they show, and the countdown to the match.
class MatchmakingContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  Reactive<int> Time{this, "Time"};  // seconds until the match, once it was announced
  // The estimated wait in seconds. Stays 0, as servers don't send it.
  Reactive<int> EstimatedTime{this, "EstimatedTime"};
  Reactive<bool> IsStartingMatch{this, "IsStartingMatch"};
  Subject<MatchmakingStickerShowData> StickerShown;
  Collection<MatchmakingPlayerData> Players;    // in the order in which they came
  Collection<MatchmakingStickerData> Stickers;  // all that can be shown

  void ShowSticker(int stickerId);  // StickerShown emits this player's stickers, too
  void CancelMatchMaking();         // leaves for the menu, if the server agrees

 private:
  Coroutine Initialize() override;
  void OnDispose() override;
  Coroutine StartMatch();

  void OnQueueChanged(const MatchMakingQueueChangedResponse& queue);
  void OnMatchAnnounced(const StartMatchResponse& start);
  void OnStickerShown(const ShowStickerResponse& sticker);
  void OnExit(const ExitMatchMakingResponse& exit);

  bool _exitRequestSent = false;
};

}  // namespace kelpo
