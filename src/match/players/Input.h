#pragma once

#include <tuple>

#include "entities/Interfaces.h"
#include "entities/Signal.h"
#include "foundation/Vector2.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class AntiCore;

// What a player does with the controls. It is the only thing that a client can change on the server.
class Input final : public Entity,
                    public INetController,
                    public IPredictionDependent,
                    public IClientPostUpdatable {
 public:
  Property<int> FrameIdx{this, "FrameIdx", Replicated};  // the client's frame of this input
  Property<int> CurrentWeapon{this, "CurrentWeapon", Replicated};
  Property<Vector2> WalkAxis{this, "WalkAxis", Replicated};
  Property<Vector2> DirectionAxis{this, "DirectionAxis", Replicated};
  Property<bool> TappedInLastFrame{this, "TappedInLastFrame", Replicated};
  Property<bool> IsAutoAimHeld{this, "IsAutoAimHeld", Replicated};
  Property<bool> IsManualAiming{this, "IsManualAiming", Replicated};
  Property<Vector2> WalkAxisToSend{this, "WalkAxisToSend", Replicated};  // WalkAxis, turned along obstacles
  Property<bool> ShootWasMade{this, "ShootWasMade", Replicated};
  Property<std::int8_t> CurrentActivePerk{this, "CurrentActivePerk", Replicated};  // being aimed; -1: none
  Property<NetId> OwnerId{this, "OwnerId", Replicated};
  Property<bool> IsGdInfoEnabled{this, "IsGdInfoEnabled", Replicated};
  Property<float> DebugDpsUpdateDelay{this, "DebugDpsUpdateDelay", Replicated};

  Signal<std::tuple<std::uint8_t, Vector2>> ApplyPerk{this, "ApplyPerk", 1000};  // its index, the target

  Vector2 TapDirection;  // only on the client: where a tap shoots; zero: at the nearest enemy

  Service<AntiCore> World{this, "World"};

  void Clear();  // releases all controls
  // Sends the held controls to the server again, because the server released them when the player died.
  void ResendControls();

  NetId ControllerId() const override { return OwnerId; }
  int NetPlayerOwner() const override { return OwnerId == NetId{} ? -1 : OwnerId->Id; }
  void SharedUpdate(UpdateSide side) override;
  void ClientPostUpdate() override;
};

}  // namespace kelpo
