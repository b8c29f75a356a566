#include "debugging/PVPDebugToolProxies.h"

#include <fmt/format.h>

#include <cmath>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/PlayerDef.h"
#include "foundation/ParseColor.h"
#include "foundation/Polygon.h"
#include "foundation/Vector2Extention.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/level/Obstacle.h"
#include "match/perks/PerkBase.h"
#include "match/perks/Trap.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"

namespace kelpo {
namespace {

constexpr Vector2 TextOffset{-1.5f, 0};
constexpr std::size_t LastDamages = 5;

// What an attribute is before levels and equipment change it.
float BaseOf(const auto& def, AttributeType type) { return def.AttributeBaseValues.ValueOr(type, 0); }

void DrawBoxWithText(IDebugDrawer& drawer, const Color& color, Vector2 place, float size, std::int64_t id,
                     const std::string& text) {
  drawer.DrawPolyWithText(color, Polygon::NewBox(size).Transform(place), id, text, place + TextOffset);
}

}  // namespace

// A change that is too small to count is added to the next one.
void HitRecord::Note(float health) {
  const float lost = _lastHealth - health;
  if (std::abs(lost) <= 0.1f) return;
  _lastHealth = health;
  if (lost < 0) return;
  if (_hits.size() == LastDamages) _hits.pop_front();
  _hits.push_back(lost);
}

std::string HitRecord::ToString() const {
  std::string text = "\nhits:";
  for (const float hit : _hits) text += fmt::format("\n\t-{:.1f}", hit);
  return text;
}

// ---- Players

PVPDebugToolPlayerProxy::PVPDebugToolPlayerProxy(const Player& player, const PVPDebugToolState& state)
    : _player(player), _state(state), _hits(player.Health) {}

void PVPDebugToolPlayerProxy::Draw(IDebugDrawer& drawer) {
  if (HasAnyShowFlags(_state.Player) || HasAnyShowFlags(_state.Equipment)) {
    const Vector2 place = _player.CurrentStateToView()->Position;
    DrawBoxWithText(drawer, Color::Blue, place, 0.3f, _player.Profile->NetId->Id, Text());
  }
  if (HasAnyShowFlags(_state.PlayerShape)) DrawShape(drawer);
}

std::string PVPDebugToolPlayerProxy::Text() {
  const PVPDebugToolPlayerState& show = _state.Player;
  _hits.Note(_player.Health);
  std::string text;
  if (show.ShowHealth) text += fmt::format("\nhp:{}/{}", _player.Health(), _player.MaxHealth());
  if (show.ShowDamage) {
    const BaseWeapon& weapon = *_player.CurrentWeapon();
    text += fmt::format("\ndmg:{}(base:{})", weapon.Damage(),
                        BaseOf(weapon.WeaponDef(), AttributeType::WeaponDamage));
  }
  if (show.ShowSpeed) {
    text += fmt::format("\nspd:{}(base:{})", _player.Profile->MoveSpeed(),
                        BaseOf(*BaseDataFacade::Instance().PlayerDef, AttributeType::PlayerMovementSpeed));
  }
  if (show.ShowHits) text += _hits.ToString();
  return text + PerksText() + EquipmentText();
}

std::string PVPDebugToolPlayerProxy::PerksText() const {
  const PVPDebugToolPlayerState& show = _state.Player;
  std::string text;
  if (show.ShowPerkCooldown || show.ShowPerkRadius || show.ShowPerkDistance) {
    for (const PerkBase* perk : *_player.Profile->Perks) {
      const PerkDef& def = perk->PerkDef();
      text += fmt::format("\nperk id:{}:", perk->PerkDefId());
      if (show.ShowPerkCooldown) {
        const std::chrono::duration<double> left = perk->CooldownTimer->Remained();
        text += fmt::format("\n\tcd:{}(base:{}, mod:{})s", left.count(),
                            BaseOf(def, AttributeType::PerkCooldown) / 1000, float(perk->Cooldown()) / 1000);
      }
      if (show.ShowPerkRadius)
        text += fmt::format("\n\tradius:{}(base:{})", perk->Radius(), BaseOf(def, AttributeType::PerkRadius));
      if (show.ShowPerkDistance) {
        text += fmt::format("\n\tdistance:{}(base:{})", perk->Distance(),
                            BaseOf(def, AttributeType::PerkDistance));
      }
    }
  }
  if (!show.ShowOtherPerkDuration) return text;
  text += "\nother perks:";
  for (const StatusEffectBase* effect : *_player.StatusEffectHolder->StatusEffects) {
    const float seconds = float(effect->DurationMs()) / 1000;
    text += fmt::format("\n\t effect {}:{}(base:{})s", NameOf(effect->Type()), seconds,
                        seconds / _player.Profile->OthersPerkDuration());
  }
  return text;
}

std::string PVPDebugToolPlayerProxy::EquipmentText() const {
  const PVPDebugToolPlayerEquipmentState& show = _state.Equipment;
  std::string text;
  if (show.ShowPlayerId) text += fmt::format("\nplayerId:{}", _player.Profile->NetId->Id);
  if (!show.ShowItemId && !show.ShowItemName && !show.ShowItemLevel && !show.ShowItemType) return text;
  text += "\nitems:";
  const auto& items = *_player.Profile->Info->Inventory;
  for (const int id : items.Keys()) {
    const BaseInventoryItemDef& item = BaseDataFacade::Instance().InventoryItems[id];
    text += "\n";
    if (show.ShowItemName) text += " name:" + item.Name;
    if (show.ShowItemLevel) text += fmt::format(" lvl:{}", items[id]);
    if (show.ShowItemId) text += fmt::format(" id:{}", item.Id);
    if (show.ShowItemType) text += " type:" + NameOf(item.ItemType());
  }
  return text;
}

void PVPDebugToolPlayerProxy::DrawShape(IDebugDrawer& drawer) const {
  const PVPDebugToolPlayerShapeState& show = _state.PlayerShape;
  const PlayerState& state = *_player.CurrentStateToView();
  const Vector2 place = state.Position;
  const Vector2 direction = state.Direction;
  if (show.ShowRadius && show.ShowClientPosition && _player.ClientState != nullptr)
    DrawCircle(drawer, Color::Orange, _player.ClientState->Position, Player::Radius);
  if (show.ShowRadius && show.ShowServerPosition)
    DrawCircle(drawer, Color::Red, _player.ServerPosition(), Player::Radius);
  if (show.ShowMoveDirection) DrawLine(drawer, Color::Blue, place, place + direction * Player::Radius);
  if (show.ShowAgrAreas) {
    DrawRect(drawer, Color::Red, _player.ActiveBorder());
    DrawRect(drawer, Color::Black, _player.EnemyAggrBorder());
    DrawRect(drawer, Color::Cyan, _player.EnemySpawnBorder());
    DrawCircle(drawer, Color::Black, place,
               BaseDataFacade::Instance().CommonSettings->Aggr->PlayerAggressionRadius);
  }
  const BaseWeapon* weapon = _player.CurrentWeapon();
  if (weapon == nullptr) return;
  if (show.ShowAttackRadius) DrawCircle(drawer, Color::Yellow, place, weapon->Range());
  if (show.ShowAttackCone) {
    const float angle = weapon->ShootScatter();
    const auto drawBorder = [&](float degrees) {
      const Vector2 end = Vector2Extention::Rotate(direction, degrees) * weapon->ShootDistance();
      DrawLine(drawer, Color::Yellow, place, place + end);
    };
    if (angle > 0) drawBorder(-angle / 2), drawBorder(angle / 2);
    drawBorder(0);
  }
}

void PVPDebugToolCurrentPlayerProxy::Draw(IDebugDrawer& drawer) {
  if (!_state.PlayerShape.ShowPerkRadius) return;
  const auto* display = _world.Get<MainHUDAntiCoreProxy>();
  if (display == nullptr || display->Model == nullptr) return;
  const Player& player = *display->Model;
  const auto& perks = *player.Profile->Perks;
  for (int slot = 0; slot < perks.Count() && slot < int(display->Hud->Perks.size()); ++slot) {
    const Vector2 axis = display->Hud->Perks[std::size_t(slot)]->Axis;
    if (axis == Vector2()) continue;
    const PerkBase& perk = *perks[slot];
    const Color color = ParseColor(perk.PerkDef().FlyingEffectColor).value_or(Color::White);
    const Vector2 target = player.CurrentStateToView()->Position + axis * perk.Distance();
    DrawCircle(drawer, color, target, perk.Radius());
  }
}

// ---- All others

PVPDebugToolEnemyProxy::PVPDebugToolEnemyProxy(const Enemy& enemy, const PVPDebugToolState& state)
    : _enemy(enemy), _state(state), _hits(enemy.Health) {}

void PVPDebugToolEnemyProxy::Draw(IDebugDrawer& drawer) {
  const PVPDebugToolZombieShapeState& show = _state.ZombieShape;
  const Vector2 place = _enemy.Position;
  if (HasAnyShowFlags(_state.Zombie))
    DrawBoxWithText(drawer, Color::Red, place, _enemy.Radius(), reinterpret_cast<std::intptr_t>(this),
                    Text());
  if (show.ShowRadius) DrawCircle(drawer, Color::Black, place, _enemy.Radius());
  if (show.ShowAttackRadius) DrawCircle(drawer, Color::Yellow, place, _enemy.Range());
  if (show.ShowMoveDirection)
    DrawLine(drawer, Color::Blue, place, place + _enemy.Direction() * _enemy.Radius());
}

std::string PVPDebugToolEnemyProxy::Text() {
  const PVPDebugToolZombieState& show = _state.Zombie;
  _hits.Note(_enemy.Health);
  std::string text;
  if (show.ShowHealth) text += fmt::format("\nhp:{}({})", _enemy.Health(), _enemy.MaxHealth());
  if (show.ShowDamage) text += fmt::format("\ndmg:{}", _enemy.DamagePerHit());
  if (show.ShowSpeed) text += fmt::format("\nspd:{}", _enemy.MaxSpeed());
  if (show.ShowHits) text += _hits.ToString();
  return text;
}

void PVPDebugToolObstacleProxy::Draw(IDebugDrawer& drawer) {
  if (_state.Common.ShowObstacles)
    drawer.DrawPoly(Color::Black, _obstacle.Polygon().Transform(_obstacle.Position));
}

void PVPDebugToolTrapProxy::Draw(IDebugDrawer& drawer) {
  if (_state.Common.ShowTraps) drawer.DrawPoly(Color::Green, _trap.Polygon().Transform(_trap.Position));
}

}  // namespace kelpo
