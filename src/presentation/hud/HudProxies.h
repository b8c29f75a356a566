#pragma once

#include <memory>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/perks/PerkBase.h"
#include "match/players/Player.h"
#include "match/weapons/BaseWeapon.h"
#include "screens/hud/MatchHud.h"

namespace kelpo {

// Keeps a part of the HUD up to date with an entity of the match.
template <typename TModel, typename THud>
class HudProxy : public Entity, public IListener {
 public:
  using ModelType = TModel;
  Property<TModel*> Model{this, "Model"};
  std::shared_ptr<THud> Hud;

  void OnModelDestroyed() { DestroySelf(); }
};

class MainHUDWeaponAntiCoreProxy final : public HudProxy<BaseWeapon, HudWeapon> {
  void Rules(ListenerContext& context) override;
};

class MainHUDPerkAntiCoreProxy final : public HudProxy<PerkBase, HudPerk> {
  void Rules(ListenerContext& context) override;
};

class MainHUDPlayerAntiCoreProxy final : public HudProxy<Player, MainHUDPlayerModel> {
  void Rules(ListenerContext& context) override;
};

}  // namespace kelpo
