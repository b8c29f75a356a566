#include "server/PlayerRoom.h"

#include <fmt/format.h>

#include "definitions/BaseDataFacade.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/LevelDef.h"
#include "definitions/MatchmakingStickerDef.h"
#include "foundation/LogManager.h"
#include "server/GameServer.h"

namespace kelpo {

void PlayerRoom::Join(const JoinRoomRequest& request) {
  const RoomTypeCode wanted = request.RequestedRoomType;
  if (_code != RoomTypeCode::Tutorial || _session.Profile()->IsTutorialShown) return Join(wanted);
  _session.ChangeProfile([](UserProfileEntry& profile) { profile.IsTutorialShown = true; },  // skipped
                         [this, wanted](bool isStored) {
                           if (isStored) Tutorial = TutorialState::Over;
                           Join(wanted);
                         });
}

void PlayerRoom::Join(RoomTypeCode wanted) {
  Leave();
  const bool givesUp = wanted != RoomTypeCode::Null && wanted != RoomTypeCode::PVP;
  if (MatchHost* match = Match(); givesUp && match != nullptr) match->GiveUp(_session.UserId());
  const JoinRoomDescriptor room = Choose(wanted);
  _code = room.RoomCode;
  _hasEntered = _hasPlayed = false;
  _session.Send(With(&JoinRoomResponse::Descriptor, room));
}

JoinRoomDescriptor PlayerRoom::Choose(RoomTypeCode wanted) {
  if (_session.Profile() == nullptr) return {RoomTypeCode::Registration};
  if (wanted == RoomTypeCode::Null || wanted == RoomTypeCode::PVP) {
    if (const MatchHost* match = Match()) {
      _playersOfLastMatch = match->Players();
      return {RoomTypeCode::PVP, match->Level()};
    }
  }
  const bool isTutorialNext = Tutorial == TutorialState::Next;
  if (isTutorialNext) Tutorial = TutorialState::Unpaid;
  if (isTutorialNext || wanted == RoomTypeCode::Tutorial) return {RoomTypeCode::Tutorial, TutorialLevel};
  if (wanted == RoomTypeCode::MatchMaking) return {RoomTypeCode::MatchMaking};
  return {RoomTypeCode::Meta};
}

// Answered only once, as clients treat a second answer as an error.
void PlayerRoom::Enter(const EnterRoomRequest&) {
  if (std::exchange(_hasEntered, true)) return;
  _session.Send(EnterRoomResponse());
  if (_code != RoomTypeCode::MatchMaking) return;
  if (_server.QueueEntries.TryUse(_session.Origin())) return _server.Queue.Enter(*_session.Profile());
  Warn(LogOf<PlayerSession>(), fmt::format("Too many players from {} enter the queue", _session.Origin()));
  ReturnToMenu();
}

void PlayerRoom::Leave() {
  if (_code == RoomTypeCode::MatchMaking) _server.Queue.Leave(_session.UserId());
  if (MatchHost* match = Match()) match->OnPlayerAway(_session.UserId());
  _code = RoomTypeCode::Null;
}

void PlayerRoom::ReturnToMenu() { Join(RoomTypeCode::Meta); }

bool PlayerRoom::IsBetweenMatches() const {
  const bool readsResults = _code == RoomTypeCode::PVP && Match() == nullptr;
  const bool opensQueue = _code == RoomTypeCode::MatchMaking && !_hasEntered;
  return readsResults || opensQueue || _code == RoomTypeCode::Meta;
}

MatchHost* PlayerRoom::Match() const { return _server.Matches.FindByPlayer(_session.UserId()); }

bool PlayerRoom::HasJustPlayed() const { return _server.Clock.Now() - _lastPlayed < 30s; }

// ---- The tutorial

void PlayerRoom::SendTutorialPlayer(const GetTutorialPlayerC2S&) {
  const InitialSlots& slots = *BaseDataFacade::Instance().InitialInventoryDef->InitialSlots;
  _session.Send(With(&GetTutorialPlayerS2C::Inventory,
                     InventorySlotEntry{_session.Profile()->InventorySlot->Skin, slots.Backpack,
                                        slots.WeaponStandard, slots.WeaponUltimate, slots.Perks}));
}

void PlayerRoom::FinishTutorial(const SetTutorialShownRequest& request) {
  const auto finish = [isUnpaid = Tutorial == TutorialState::Unpaid,
                       kelpos = request.KelpoCount](UserProfileEntry& profile) {
    profile.IsTutorialShown = true;
    if (isUnpaid) Economy::RewardTutorial(profile, TutorialLevel, kelpos);
  };
  _session.ChangeProfile(finish, [this](bool isStored) {
    if (isStored) Tutorial = TutorialState::Over;
    _session.SendProfile();
    _session.Send(SetTutorialShownResponse());
  });
}

void PlayerRoom::ResetTutorial(const CC_ResetTutorialC2S&) {
  _session.ChangeProfile([](UserProfileEntry& profile) { profile.IsTutorialShown = false; },
                         [this](bool isStored) {
                           if (isStored) Tutorial = TutorialState::Next;
                           _session.SendProfile();
                         });
}

// ---- Queue and match

// Unknown stickers are dropped here, because the other clients don't check the id.
void PlayerRoom::ShowSticker(const ShowStickerRequest& request) {
  const DateTime now = _server.Clock.Now();
  if (!BaseDataFacade::Instance().MatchmakingStickerDefs.Contains(request.StickerId)) return;
  if (!_hasEntered || now - _lastSticker < 3s) return;
  _lastSticker = now;
  _server.Queue.ShowSticker(_session.UserId(), request.StickerId);
}

void PlayerRoom::LeaveQueue(const ExitMatchMakingRequest&) {
  _session.Send(With(&ExitMatchMakingResponse::Success, _server.Queue.Leave(_session.UserId())));
}

void PlayerRoom::ForwardInput(const ReadyMsg& input) {
  if (MatchHost* match = Match()) {
    _hasPlayed = true;
    _lastPlayed = _server.Clock.Now();
    match->QueueInput(_session, input);
  } else if (!_hasPlayed) {  // after a match, this would close its results
    _session.Send(With(&QuitPvPRoom::Reason, QuitPvPRoomReason::ConnectTimeoutExceeded));
  }
}

}  // namespace kelpo
