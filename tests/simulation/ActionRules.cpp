#include "simulation/ActionRules.h"

#include <fmt/format.h>

#include "entities/World.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {

void ActionRules::OnServerTick(const World& server) {
  for (const AnyNetEvent& event : server.Dispatcher.Log.Since(_lastEvent)) {
    _lastEvent = CommonOf(event).Number;
    const auto* const change = std::get_if<FieldChangedNetEvent>(&event);
    const auto* const signal = std::get_if<SignalNetEvent>(&event);
    if (change != nullptr && change->PropertyJoint->Name == "FrameIdx") {
      if (const auto* input = dynamic_cast<const Input*>(change->Sender))
        _players[input->OwnerId->Id].Tick = change->NewValue.As<int>();
    }
    if (signal != nullptr && signal->JointInfo->Name == "WeaponUsed") {
      Actions& player = _players[static_cast<const Player*>(signal->Sender)->Profile->NetId->Id];
      player.Shots.insert(player.Tick);
    }
  }
  for (const Player* player : server.Domain.All<Player>()) {
    Actions& actions = _players[player->Profile->NetId->Id];
    const BaseWeapon* const weapon = player->CurrentWeapon();
    if (player->CannotAct() || weapon == nullptr || weapon->IsEmpty()) actions.Blocked.insert(actions.Tick);
  }
}

void ActionRules::OnClientFrame(const World& client, bool isDisturbed) {
  for (const Player* own : client.Domain.All<Player>()) {
    if (!own->Profile->IsCurrent()) continue;
    const Input& input = *own->Profile->Input;
    Actions& actions = _players[own->Profile->NetId->Id];
    if (std::exchange(actions.Seen, input.FrameIdx()) != input.FrameIdx && input.ShootWasMade && !isDisturbed)
      actions.Expected.insert(input.FrameIdx);
    while (!actions.Expected.empty() && *actions.Expected.begin() < actions.Tick) {
      const int tick = *actions.Expected.begin();
      actions.Expected.erase(actions.Expected.begin());
      const bool isBlocked = actions.Blocked.lower_bound(tick - 1) != actions.Blocked.upper_bound(tick + 1);
      if (actions.Shots.contains(tick) || isBlocked || isDisturbed) continue;
      _complain(
          "the server hasn't made a player's shot",
          fmt::format("player {}, tick {}, {}; server {} shots {} blocked {} ammo {}",
                      own->Profile->NetId->Id, tick, own->CurrentWeapon()->WeaponDef().Name, actions.Tick,
                      fmt::join(actions.Shots.lower_bound(tick - 30), actions.Shots.end(), " "),
                      fmt::join(actions.Blocked.lower_bound(tick - 30), actions.Blocked.end(), " "),
                      own->CurrentWeapon()->Ammo()));
    }
  }
}

}  // namespace kelpo
