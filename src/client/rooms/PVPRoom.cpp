#include "client/rooms/PVPRoom.h"

#include <algorithm>

#include "client/contexts/MatchContext.h"
#include "client/login/GameController.h"
#include "foundation/LogManager.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"

namespace kelpo {
namespace {

PlayerMatchResult ResultOf(const Profile& profile, const MatchResultDto& result) {
  return {result, profile.Info->Id, profile.Info->Name,
          std::make_shared<PlayerDescriptor>(PlayerDescriptor::Of(profile)), profile.IsCurrent()};
}

}  // namespace

PVPRoom::PVPRoom(GameController& client, JoinRoomDescriptor descriptor)
    : BaseBattleRoom(client, descriptor, ContextTypes<MatchContext>::List(), descriptor.LocationId),
      _gameSession(Core, client.Api, client.Services.Clock) {
  _gameSession.OnStateApplied = [this] { Client.Rooms.RoomEnter(); };
  _gameSession.OnStateUnreadable = [this] { Client.Rooms.RoomFail(); };
  Client.Api.HandleMessage(this, &PVPRoom::HandleQuitPvPRoom);
  Client.Api.HandleMessage(this, &PVPRoom::HandleRoomClosing);
}

void PVPRoom::StartSession() {
  RunClock();
  Client.Api.ReadyMessage({});
}

void PVPRoom::Tick(int frameId) {
  Core.CurrentFrameId = frameId;
  Core.LoopProvider.Update();
}

// Ends the match at the start of the next tick, so that the current tick doesn't continue in an ended match.
void PVPRoom::HandleRoomClosing(const MatchResultsResponse& response) {
  Core.LoopProvider.Post([this, results = response.Results] { EndMatch(results); });
}

void PVPRoom::EndMatch(const List<MatchResultDto>& results) {
  const std::vector<Profile*> profiles = Core.Domain.All<Profile>();
  std::vector<PlayerMatchResult> rows;
  for (const MatchResultDto& result : results) {
    const auto profile =
        std::ranges::find(profiles, result.ProfileId, [](const Profile* each) { return each->NetId->Id; });
    if (profile == profiles.end()) continue;
    try {
      rows.push_back(ResultOf(**profile, result));
    } catch (const std::exception& error) {  // the definitions may lack the player's skin
      Error(LogOf<PVPRoom>(), "Can't show the result of a player.", error);
    }
  }
  if (rows.empty()) return Client.Rooms.RoomJoin(RoomTypeCode::Meta);  // no results to show
  _gameSession.StopProcessing();
  RequestContext<MatchContext>()->Results = std::move(rows);
}

void PVPRoom::HandleQuitPvPRoom(const QuitPvPRoom&) { Client.Rooms.RoomJoin(RoomTypeCode::Meta); }

void PVPRoom::Dispose() {
  Info(LogOf<PVPRoom>(), "Pvp room dispose");
  BaseBattleRoom::Dispose();
  _gameSession.Dispose();
}

}  // namespace kelpo
