#include "simulation/SimulatedPlayer.h"

#include <fmt/format.h>

#include <optional>

#include "client/contexts/ChestContext.h"
#include "client/contexts/EditProfileContext.h"
#include "client/contexts/MatchContext.h"
#include "client/contexts/MatchmakingContext.h"
#include "client/contexts/RegistrationContext.h"
#include "client/contexts/TitleScreenContext.h"
#include "client/contexts/UserProfileContext.h"
#include "client/rooms/TutorialRoom.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "protocol/Form.h"
#include "scenarios/fixtures/TutorialPlayer.h"
#include "scenarios/tutorial/TutorialMatchScenario.h"
#include "server/MatchQueue.h"

namespace kelpo {

SimulatedPlayer::SimulatedPlayer(Person& person, const IClock& clock, MakeTcpClient connect, int seed)
    : HeadlessClient(clock, std::move(connect), 1, person.Account),
      Owner(person),
      _chance(seed),
      _loading(Stage.Routines().NewCoroutineTag()),
      _activity(Stage.Routines().NewCoroutineTag()) {
  Client.Rooms.OnRoomReady.Subscribe([this](RoomTypeCode code) { OnRoomReady(code); }).AddTo(_subscriptions);
  Client.StateMachine.OnStateChanged
      .Subscribe([this](GameState state) {
        if (state == GameState::RoomExited) LeaveRoom();
      })
      .AddTo(_subscriptions);
  Client.StateMachine.FatalConnectionError
      .Subscribe([this](DisconnectCodes) {
        if (!std::exchange(_seesError, true)) Stage.Routines().RunCoroutine(StartAgain());
      })
      .AddTo(_subscriptions);
  if (Owner.HasDisplay) {
    Stage.LoadsInBackground = false;
    _display = std::make_unique<ClientDisplay>(*this);
    _displayRules.emplace(*this, [this](const auto& rule, const auto& details) { Complain(rule, details); });
  }
  Connect();
}

SimulatedPlayer::~SimulatedPlayer() {
  _subscriptions.Dispose();
  LeaveRoom();
  Client.Dispose();
}

void SimulatedPlayer::RunFrame(TimeSpan elapsed) {
  Stage.RunFrame(elapsed);
  if (_display == nullptr) return;
  _display->Load();
  _displayRules->Check();
}

void SimulatedPlayer::LeaveRoom() {
  Stage.Routines().KillCoroutines(_activity);
  _ofRoom.Clear();
  _bot.reset();
  Client.Ping.Dispose();
}

std::string SimulatedPlayer::ToString() const {
  const BaseRoom* room = Client.Rooms.Room();
  return fmt::format("{} ({}, {}{})", Owner.Name, NameOf(Client.StateMachine.State()),
                     room == nullptr ? "no room" : NameOf(room->Type()), _seesError ? ", sees an error" : "");
}

// ---- Start

void SimulatedPlayer::OnDefinitions(const DefsResponse& response) {
  Stage.Routines().KillCoroutines(_loading);
  Stage.Routines().RunCoroutine(LoadResources(response), _loading);
}

Coroutine SimulatedPlayer::LoadResources(DefsResponse definitions) {
  co_yield _chance.InsideInterval(0.1f, 5.0f);
  HeadlessClient::OnDefinitions(definitions);
}

// The game shows the error when the player has read the results of their match, and offers to start again.
Coroutine SimulatedPlayer::StartAgain() {
  do {
    co_yield 0.0f;
  } while (Match() != nullptr && Match()->IsOver());
  Stage.Routines().KillCoroutines(_loading);
  Client.Rooms.RoomExit();
  Client.StateMachine.SetState(GameState::Disconnected);
  co_yield _chance.InsideInterval(0.3f, 5.0f);
  _seesError = false;
  Connect();
}

void SimulatedPlayer::OnRoomReady(RoomTypeCode code) {
  LeaveRoom();
  const auto begin = [this](Coroutine activity) {
    Stage.Routines().RunCoroutine(std::move(activity), _activity);
  };
  if (code == RoomTypeCode::Registration) begin(Register());
  if (code == RoomTypeCode::Tutorial) begin(PlayTutorial());
  if (code == RoomTypeCode::Meta) begin(UseMenu());
  if (code == RoomTypeCode::MatchMaking) begin(WaitInQueue());
  if (code == RoomTypeCode::PVP) begin(PlayMatch());
}

// ---- What people do in each room

Coroutine SimulatedPlayer::Register() {
  const auto registration = Client.Rooms.Room()->RequestContext<RegistrationContext>();
  bool isRefused = false;
  for (int i = 0;; ++i) {
    co_yield _chance.InsideInterval(0.5f, 3.0f);
    isRefused = false;
    const auto refusals = registration->Register(i == 0 ? Owner.Name : fmt::format("{} {}", Owner.Name, i));
    if (i == 0) refusals.Subscribe([&](auto) { isRefused = true; }).AddTo(_ofRoom);
    while (!isRefused) co_yield 0.1f;
  }
}

Coroutine SimulatedPlayer::PlayTutorial() {
  auto& room = Client.Rooms.Room()->As<TutorialRoom>();
  co_yield _chance.InsideInterval(0.1f, 5.0f);
  if (_display == nullptr) room.StartSession();
  std::optional<TutorialPlayer> player;
  for (;;) {
    co_yield 0.1f;
    const auto* const script = room.ServerCore.Domain.Get<TutorialMatchScenario>();
    if (script == nullptr || script->IsFinished) continue;
    for (const Player* own : room.Core.Domain.All<Player>()) {
      if (!player && own->Profile->IsCurrent()) player.emplace(*script, *own);
    }
    if (player) player->Act();
  }
}

Coroutine SimulatedPlayer::UseMenu() {
  for (int actions = _chance.NextBelow(6); actions > 0; --actions) {
    co_yield _chance.InsideInterval(0.05f, 1.5f);
    switch (_chance.NextBelow(8)) {
      case 0:
        (void)Client.Rooms.Room()->RequestContext<EditProfileContext>()->SetName(
            fmt::format("{} {}", Owner.Name, _chance.NextBelow(4)));
        break;
      case 1:
        Client.Api.CC_HandChest();
        break;
      case 2:
        OpenChest();
        break;
      case 3:
        Client.Api.CC_HandAllInventory();
        break;
      case 4:
        Equip();
        break;
      case 5:
        Client.Api.CC_SetScheduleLocation(1 + _chance.NextBelow(3));
        break;
      default:
        co_yield Stage.Routines().WaitForCoroutine(Stage.Routines().RunCoroutine(TapUpgrade(), _activity));
    }
  }
  co_yield _chance.InsideInterval(0.2f, 3.0f);
  while (!Owner.PlaysAgain) co_yield 0.2f;
  Client.Rooms.Room()->RequestContext<TitleScreenContext>()->StartBattle();
}

// Taps twice, as many people do. That must not buy two levels.
Coroutine SimulatedPlayer::TapUpgrade() {
  const auto profile = Client.Rooms.Room()->RequestContext<UserProfileContext>();
  for (const auto& item : profile->Items) {
    if (!item->IsOwned || !item->CanBeUpgraded) continue;
    const auto level = [item] { return item->State()->Level; };
    const int before = level();
    profile->UpgradeItem(item->Id);
    profile->UpgradeItem(item->Id);
    for (int i = 0; i < 100 && level() == before; ++i) co_yield 0.1f;  // the kelpos may not be enough
    co_yield 2.0f;
    if (level() > before + 1) Complain("a double tap has bought two levels", "");
    co_return;
  }
}

void SimulatedPlayer::OpenChest() {
  const auto chests = Client.Rooms.Room()->RequestContext<ChestContext>();
  for (const AvailableChestData& chest : chests->AvailableChests()) {
    if (chest.Count == 0) continue;
    chests->OpenChest(chest.Id).Subscribe([](const auto&) {}, [](const auto&) {}).AddTo(_ofRoom);
    return;
  }
}

// Puts on some items at random, so that all weapons and perks are used.
void SimulatedPlayer::Equip() {
  const auto profile = Client.Rooms.Room()->RequestContext<UserProfileContext>();
  InventorySlotEntry slots = profile->SelectedItems();
  std::vector<int> perks;
  for (const auto& item : profile->Items) {
    if (!item->IsOwned) continue;
    const InventoryItemType type = item->Def.ItemType();
    if (type == InventoryItemType::Perk) perks.push_back(item->Id);
    if (_chance.NextBelow(3) != 0) continue;
    if (type == InventoryItemType::StandardWeapon) slots.WeaponStandard = item->Id;
    if (type == InventoryItemType::UltimateWeapon) slots.WeaponUltimate = item->Id;
    if (type == InventoryItemType::BackPack) slots.Backpack = item->Id;
  }
  if (perks.size() >= 2) slots.Perks = List<int>(_chance.GetAny(perks, 2));
  profile->SaveSelectedItems(slots);
}

Coroutine SimulatedPlayer::WaitInQueue() {
  if (_display == nullptr) Client.Rooms.RoomEnter();
  const auto queue = Client.Rooms.Room()->RequestContext<MatchmakingContext>();
  for (;;) {
    co_yield _chance.InsideInterval(0.3f, 4.0f);
    if (_chance.NextBelow(5) == 0) queue->ShowSticker(1 + _chance.NextBelow(6));
    if (_chance.NextBelow(15) == 0) queue->CancelMatchMaking();
    if (queue->Players.Count() > int(MatchQueue::Places))
      Complain("the queue shows somebody who has left", "");
  }
}

Coroutine SimulatedPlayer::PlayMatch() {
  auto& room = Client.Rooms.Room()->As<PVPRoom>();
  _bot = std::make_unique<OwnBot>(room.Core);
  const auto match = room.RequestContext<MatchContext>();
  Client.Ping.Initialize();
  // The views take some time to load, now and then very long.
  co_yield _chance.NextBelow(20) == 0 ? _chance.InsideInterval(20.0f, 45.0f)
                                      : _chance.InsideInterval(0.1f, 6.0f);
  if (_display == nullptr) room.StartSession();
  while (match->Results->empty()) {
    // Some keep the button pressed, also when they die.
    for (const Player* own : room.Core.Domain.All<Player>()) {
      if (own->Profile->IsCurrent()) own->Profile->Input->IsAutoAimHeld = _chance.NextBelow(3) == 0;
    }
    co_yield _chance.InsideInterval(0.1f, 5.0f);
  }
  ++Owner.Results;
  co_yield _chance.InsideInterval(0.3f, 8.0f);
  Client.Rooms.RoomJoin(RoomTypeCode::Meta);
}

}  // namespace kelpo
