#include "presentation/GameView.h"

#include "match/players/Profile.h"
#include "presentation/ViewTypes.h"
#include "presentation/arena/ArenaView.h"
#include "presentation/arena/EnvironmentRigView.h"
#include "presentation/bullets/BulletView.h"
#include "presentation/effects/MagnetView.h"
#include "presentation/effects/PaintingEffect.h"
#include "presentation/enemies/EnemyView.h"
#include "presentation/players/AimView.h"
#include "presentation/players/PerkFlyingVisualization.h"
#include "presentation/players/PlayerViewInformer.h"
#include "presentation/players/PlayerViewSounds.h"
#include "presentation/things/CollectorViewInformer.h"
#include "presentation/things/ObstacleView.h"
#include "presentation/things/PickupView.h"
#include "presentation/things/TrapView.h"
#include "presentation/things/TutorialDoorView.h"
#include "presentation/things/WallView.h"
#include "presentation/tutorial/HintScenarioStepView.h"
#include "presentation/tutorial/PlayerDisabledScenarioStepView.h"
#include "presentation/tutorial/RigAnimationStepView.h"
#include "presentation/tutorial/TutorialMatchScenarioManagerView.h"

namespace kelpo {

// Creates a pool of TView that all views of this world can use as a service.
template <typename TView>
void GameView::ProvidePool() {
  auto& pool = Create<ModelPool<TView>>();
  Node->Container->AddResolver<ModelPool<TView>>([&pool](const Entity*) { return &pool; });
}

void GameView::OnStart() {
  ProvidePool<ExplosionView>();
  ProvidePool<PickupEffectView>();
  Node->Container->AddResolver<Player>(  // the local one
      [this](const Entity*) { return Hud == nullptr ? nullptr : Hud->Model(); });
  GameObjectManager = &Create<class GameObjectManager>();
  Create<GameCamera>();
}

// Shows players, the arena and the tutorial. GameObjectManager shows what comes and goes during play.
void GameView::Rules(ListenerContext& context) {
  context.For<Player>().When(LifetimeEventType::Created).Do([this](Player& player) {
    Try(*this, [&] {
      if (player.Profile->IsCurrent())
        Hud = &Create<MainHUDAntiCoreProxy>([&](MainHUDAntiCoreProxy& it) { it.Model = &player; });
    });
  });
  ShowNew<ArenaView>(context);
  ShowNew<PlayerView>(context, nullptr, [this](PlayerView& view) {
    if (view.IsCurrent()) Node->Domain->Get<GameCamera>()->PlayerView = &view;
  });
  ShowNew<HintScenarioStepView>(context);
  ShowNew<PlayerDisabledScenarioStepView>(context);
  ShowNew<RigAnimationStepView>(context);
  ShowNew<TutorialMatchScenarioManagerView>(context);
}

void RegisterViews() {
  RegisterHudProxies();
  AddViews<GameView, GameObjectManager, GameCamera>();
  AddViews<PlayerView, PlayerViewInformer, AimView, PerkFlyingVisualization>();
  AddViews<ArenaView, EnvironmentRigView>();
  AddViews<ObstacleView, TrapView, WallView, TutorialDoorView>();
  AddViews<HintScenarioStepView, PlayerDisabledScenarioStepView, RigAnimationStepView,
           RigScenarioAnimationView, TutorialMatchScenarioManagerView>();
  AddViews<EnemyView, AnyBulletView, BulletView, PDBulletView>();
  AddViews<PickupView, PickupEffectView, CollectorView, CollectorViewInformer, MagnetView>();
  AddViews<EffectView, PlayerShieldEffectView, PlayerDeathEffectView, GraveEffectView>();
  AddViews<ExplosionView, EnemyExplosionView, BulletExplosionView>();
  AddViews<ParticlesEffectView, WeaponShootEffect, BubbleGunEffect, HeatRayEffect>();
  Types().Add<PlayerViewSounds>("KelpoView.Match.PlayerViewSounds");
  ComponentType::Register<Figure, PaintingEffect>();
  ComponentType::Register<PlayerInformerWidget, PlayerInformerHealthWidget, PlayerInformerClipsWidget,
                          PlayerInformerPerkArcWidget, PlayerInformerMessagesWidget,
                          PlayerInformerMessagesView, CollectorInformerWidget>();
}

}  // namespace kelpo
