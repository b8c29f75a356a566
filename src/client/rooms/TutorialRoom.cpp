#include "client/rooms/TutorialRoom.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/ClientGameEvents.h"
#include "client/contexts/TutorialStateContext.h"
#include "client/login/GameController.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/BaseInventoryItemDef.h"
#include "definitions/LevelDef.h"
#include "foundation/LogManager.h"
#include "match/JoinMatch.h"
#include "match/TimersService.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "scenarios/tutorial/TutorialMatchScenario.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

namespace kelpo {
namespace {

// Puts the first item of its kind into each empty slot. Without two weapons and perks, the tutorial can't be
// finished.
InventorySlotEntry FillEmptySlots(InventorySlotEntry slots) {
  for (const BaseInventoryItemDef& def : BaseDataFacade::Instance().InventoryItems) {
    const auto take = [&](int& slot) { slot = slot < 1 ? def.Id : slot; };
    switch (def.ItemType()) {
      case InventoryItemType::Skin:
        take(slots.Skin);
        break;
      case InventoryItemType::BackPack:
        take(slots.Backpack);
        break;
      case InventoryItemType::StandardWeapon:
        take(slots.WeaponStandard);
        break;
      case InventoryItemType::UltimateWeapon:
        take(slots.WeaponUltimate);
        break;
      case InventoryItemType::Perk:
        if (slots.Perks.size() < 2 && std::ranges::find(slots.Perks, def.Id) == slots.Perks.end())
          slots.Perks.push_back(def.Id);
        break;
      case InventoryItemType::None:
        break;
    }
  }
  return slots;
}

}  // namespace

TutorialRoom::TutorialRoom(GameController& client, JoinRoomDescriptor descriptor)
    : BaseBattleRoom(client, std::move(descriptor), ContextTypes<TutorialStateContext>::List(),
                     TutorialLevel),
      _serverSession(ServerCore, client.Services.Clock, NetIdOf(client.User.UserId)) {
  ServerCore.LoopProvider.Init(FrameDuration());
}

// The room is ready when the server has said what the player wears.
void TutorialRoom::OnInitEnd() {
  RequestContext<TutorialStateContext>()
      ->GetTutorialPlayer()
      .Subscribe([this](const Optional<InventorySlotEntry>& inventory) {
        try {
          ConnectPlayer(inventory);
        } catch (const std::exception& error) {
          Error(LogOf<TutorialRoom>(), "Can't create the tutorial.", error);
          Client.StateMachine.SetDisconnectState(DisconnectCodes::DISCONNECTED_FROM_SERVER);
          return Client.Services.Events.Publish(
              GameEventFailure(GameEventFailure::Code::GetTutorialPlayerError));
        }
        BaseBattleRoom::OnInitEnd();
      })
      .AddTo(_subscriptions);
}

void TutorialRoom::ConnectPlayer(const Optional<InventorySlotEntry>& inventory) {
  Container& world = ServerCore.Container;
  auto& match = world.Create<Match>([&](Match& it) { it.LocationId = TutorialLevel; });
  match.Scenario = &world.Create<TutorialMatchScenario>();

  UserProfileEntry account;
  account.Id = Client.User.UserId;
  account.Name = Client.User.Name;
  account.InventorySlot = FillEmptySlots(inventory.value_or(InventorySlotEntry()));
  _player = &JoinMatch(world, account);
  _player->Profile->State = ProfileState::Connected;
}

void TutorialRoom::StartSession() {
  ServerCore.Container.Create<TimersService>();
  auto& match = *ServerCore.Domain.Get<Match>();
  match.OnMatchFinished.Subscribe([this](MatchResults*) { OnTutorialFinished(); }).AddTo(_subscriptions);
  match.StartMatch();
  Client.Services.Events.Publish<GameEventTutorialStarted>();
  RunClock();
}

// The player's actions reach the server's world one tick later. What happens there reaches the player's world
// in the same tick.
void TutorialRoom::Tick(int frameId) {
  if (_serverSession.IsStopped()) return;
  ServerCore.CurrentFrameId = frameId;
  _serverSession.ApplyEventsFromClient(std::exchange(_clientSession.EventsToServer, {}),
                                       Core.Domain.CurrentNetPlayer->Id.Id);
  ServerCore.LoopProvider.Update();
  if (_serverSession.IsStopped()) return;

  Core.CurrentFrameId = frameId;
  _clientSession.ApplyEventsFromServer(std::exchange(_serverSession.EventsToClient, {}));
  Core.LoopProvider.Update();
  for (auto* copy : Core.Domain.All<TutorialMatchScenarioManager>())
    copy->FollowPhysicsBodies(*ServerCore.Domain.All<TutorialMatchScenarioManager>().front());

  const Match* match = Core.Domain.Get<Match>();
  if (match == nullptr || match->State != MatchState::InProgress) return;
  if (!std::exchange(_isEntered, true)) Client.Rooms.RoomEnter();
}

void TutorialRoom::OnTutorialFinished() {
  _serverSession.StopProcessing();
  _clientSession.StopProcessing();
  RequestContext<TutorialStateContext>()
      ->SetTutorialShown(_player->Profile->Results->TransferredKelpos)
      .Subscribe([this](bool isShown) {
        Warn(LogOf<TutorialRoom>(), fmt::format("OnSetTutorialShown {}", isShown));
        Client.Rooms.RoomJoin(RoomTypeCode::MatchMaking);
      })
      .AddTo(_subscriptions);
  Client.Services.Events.Publish<GameEventTutorialFinished>();
}

void TutorialRoom::Dispose() {
  BaseBattleRoom::Dispose();
  _serverSession.StopProcessing();
  _clientSession.StopProcessing();
  _subscriptions.Dispose();
}

}  // namespace kelpo
