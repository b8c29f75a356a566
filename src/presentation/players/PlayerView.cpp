#include "presentation/players/PlayerView.h"

#include "client/contexts/PlayerDescriptor.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "foundation/LogManager.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "skeletons/RigSkeletonManager.h"

namespace kelpo {

bool PlayerView::IsCurrent() const { return Model->Profile->IsCurrent(); }

void PlayerView::OnStart() {
  const Profile& profile = *Model->Profile;
  const PlayerDescriptor player{&*BaseDataFacade::Instance().PlayerDef, profile.StandardWeaponDef,
                                profile.UltimateWeaponDef, profile.BackPackDef, &profile.SkinDef()};
  const auto dress = [this](const std::shared_ptr<const RigSkeleton>& hero) {
    Dress(*Front, *hero->Front);
    Dress(*Back, *hero->Back);
  };
  Skeletons
      ->Load(PlayerRigSkeletonDescriptor::FromDescription(player, RigSkeletonType::FrontAndBack, false),
             dress, [this] { Error(LogOf<PlayerView>(), "Unable to create player rig"); })
      .AddTo(Alive);
  _movement.emplace(Place());
}

void PlayerView::OnUpdate() {
  const PlayerState& state = *Model->CurrentStateToView();
  _movement->Update(*Model, state.Position, state.Velocity);
}

}  // namespace kelpo
