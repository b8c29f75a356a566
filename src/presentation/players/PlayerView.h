#pragma once

#include <optional>
#include <vector>

#include "match/Timer.h"
#include "match/players/Player.h"
#include "presentation/View.h"
#include "presentation/effects/EffectView.h"
#include "presentation/effects/ExplosionView.h"
#include "presentation/effects/PaintingEffect.h"
#include "presentation/effects/WeaponShootEffect.h"
#include "presentation/players/OwnMovement.h"
#include "presentation/players/OwnShots.h"
#include "presentation/players/PlayerFigure.h"
#include "presentation/players/ShownAim.h"
#include "presentation/shapes/ViewForwardMoveHelper.h"
#include "presentation/things/PickupEffectView.h"

namespace kelpo {

class StatusEffectBase;

// A player, as everybody sees them.
class PlayerView final : public View<Player>, public IDebugDrawable {
 public:
  Property<Timer*> DisableTimer{this, "DisableTimer"};  // runs during the death animation
  Property<Timer*> AppearTimer{this, "AppearTimer"};    // runs from the respawn until the player is shown
  Property<bool> IsEnabled{this, "IsEnabled"};          // the player is shown and alive

  Property<class PlayerViewSounds*> PlayerViewSounds{this, "PlayerViewSounds", OwnsContent};
  Property<class PlayerViewInformer*> PlayerViewInformer{this, "PlayerViewInformer", OwnsContent};
  Property<class AimView*> AimView{this, "AimView", OwnsContent};  // only for the local player
  Property<class PerkFlyingVisualization*> PerkFlyingVisualization{this, "PerkFlyingVisualization",
                                                                   OwnsContent};
  Service<ModelPool<PickupEffectView>> PickupEffects{this, "PickupEffects"};
  Service<ModelPool<ExplosionView>> Explosions{this, "Explosions"};

  // Effects of other players' perks, which are reused, and the effect of the player's own weapon.
  Property<EffectView*> BaitEffect{this, "BaitEffect"};
  Property<PlayerShieldEffectView*> ShieldEffect{this, "ShieldEffect"};
  Property<WeaponShootEffect*> WeaponEffect{this, "WeaponEffect", OwnsContent};

  bool IsCurrent() const { return _isCurrent; }  // this is the local player
  bool IsMoving() const { return _isMoving; }    // as seen on the screen in the last frame
  void Draw(IDebugDrawer& drawer) override;
  // Shows only these of the player's weapons. Call it in every frame, as other updates show them again.
  void ChangeWeaponVisibility(bool standard, bool ultimate) { _figure->ShowWeapons(standard, ultimate); }
  Vector2 AimDirection() const { return _aim->Direction(); }
  // The local player's figure is shown this far ahead of where their shots are computed.
  Vector2 Lead() const {
    return _ownMovement ? Place().FlatPosition() - _ownMovement->LastPosition() : Vector2();
  }

 private:
  Child<Figure> Front{this, "Body/Front"};
  Child<Figure> Back{this, "Body/Back"};
  Child<PaintingEffect> Painting{this, "Body"};

  void OnStart() override;
  void OnEnd() override;
  void Rules(ListenerContext& context) override;
  void OnUpdate() override;
  void OnLateUpdate() override;

  void ShowLife(bool isDead);
  void Enable(bool isDue);
  void ShowDeath();
  void HideAfterDeath(bool isDeathShown);

  void ShowDelivery(const std::tuple<Player*, Collector*, int>& delivery);
  void ShowWeapons();
  void NoteShot(const std::tuple<bool, int>& report);
  void ShowShot(const BaseWeapon& weapon);
  void ShowBolt(const class PierceWeapon& crossbow);
  void ShowDamage();
  void ShowStatusEffect(const CollectionEvent& event);
  void ShowBait(bool isOn);
  void ShowShield(const StatusEffectBase* shield);  // null: the shield has ended
  void AttachEffect(EffectView& effect);
  void Freeze(bool isFrozen);
  void ShowWeaponEffect();
  void PlaceEffects();
  void Turn(const PlayerState& state);
  void Move(const PlayerState& state);
  void FollowMovement(const PlayerState& state);

  std::optional<PlayerFigure> _figure;
  std::optional<ShownAim> _aim;
  std::optional<ViewForwardMoveHelper> _movement;
  std::optional<OwnMovement> _ownMovement;  // replaces _movement for the local player
  std::optional<OwnShots> _ownShots;        // only for the local player
  std::vector<const BaseWeapon*> _shots;    // the weapons that were used since the last frame
  Handle<SceneObject> _minimapIcon;
  bool _isCurrent = false;
  bool _wasShown = false;
  bool _isMoving = false;
  float _speed = 0;               // the last one above 0
  std::string _weaponEffectName;  // of WeaponEffect; empty: none
  Vector2 _lastPlace;
};

}  // namespace kelpo
