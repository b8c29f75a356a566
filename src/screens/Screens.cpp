#include "screens/Screens.h"

#include "engine/EngineComponents.h"
#include "screens/account/RegistrationScreen.h"
#include "screens/account/ServerSelectorScreen.h"
#include "screens/account/StartingMatchScreen.h"
#include "screens/arsenal/ArsenalItemScreen.h"
#include "screens/arsenal/ArsenalScreen.h"
#include "screens/chests/ChestsScreen.h"
#include "screens/chests/OpenChestScreen.h"
#include "screens/hud/HudComponents.h"
#include "screens/hud/MainHUD.h"
#include "screens/hud/MainHUDVignette.h"
#include "screens/queue/MatchmakingScreen.h"
#include "screens/results/Confetti.h"
#include "screens/results/MatchResultsScreen.h"
#include "screens/schedule/LocationScheduleScreen.h"
#include "screens/shop/ShopScreens.h"
#include "screens/title/TitleScreen.h"
#include "screens/tutorial/TutorialFinger.h"
#include "screens/tutorial/TutorialHint.h"
#include "skeletons/SkeletonComponents.h"
#include "ui/MessageBox.h"
#include "ui/UIComponents.h"

namespace kelpo {

void RegisterScreenComponents() {
  RegisterEngineComponents();
  RegisterUIComponents();
  RegisterSkeletonComponents();
  ComponentType::Register<Confetti, MainHudVisibilityPartsController, MainHUDMiniMapController,
                          TutorialFingerMovementController>();
}

void AddScreens(const ScreenServices& services) {
  RegisterScreenComponents();
  services.Screens.Add<MessageBoxViewModel>({"prefabs_screens_messagebox", UILayers::System}, [] {
    return std::make_shared<MessageBoxViewModel>(std::make_shared<MessageBoxModel>());
  });
  services.Screens.Add<ServerSelectorViewModel>({"prefabs_screens_serverselector"}, [] {
    return std::make_shared<ServerSelectorViewModel>(std::make_shared<ServerSelectorModel>());
  });
  AddScreen<TopControlsContainerViewModel>(services,
                                           {"prefabs_screens_topcontrolscontainer", UILayers::AboveAll});
  AddScreen<TitleScreenViewModel>(services, {"prefabs_screens_titlescreen"});
  AddScreen<RegistrationViewModel>(services, {"prefabs_screens_registrationscreen"});
  AddScreen<MatchmakingViewModel>(services, {"prefabs_screens_matchmakingscreen"});
  AddScreen<MatchResultsViewModel>(services, {"prefabs_screens_matchresultsscreen"});
  AddScreen<StartingMatchViewModel>(services, {"prefabs_screens_startingmatchscreen"});
  AddScreen<LocationScheduleViewModel>(services, {"prefabs_screens_locationschedulescreen"});
  AddScreen<ArsenalViewModel>(services, {"prefabs_screens_arsenalscreen"});
  AddScreen<ArsenalItemScreenViewModel>(services, {"prefabs_screens_itemscreen", UILayers::AboveMain});
  AddScreen<ChestsViewModel>(services, {"prefabs_screens_chestsscreen"});
  AddScreen<OpenChestViewModel>(services, {"prefabs_screens_openchestscreen"});
  AddScreen<ShopViewModel>(services, {"prefabs_screens_shopscreen"});
  AddScreen<SkinsViewModel>(services, {"prefabs_screens_skinsscreen"});
  AddScreen<ShopSkinViewModel>(services, {"prefabs_screens_skinsscreen"});

  AddScreen<MainHUDViewModel>(services, {"prefabs_screens_mainhud"});
  AddScreen<MainHUDVignetteViewModel>(services, {"prefabs_screens_mainhudvignette", UILayers::AboveMain});
  AddScreen<TutorialHintViewModel>(services, {"prefabs_screens_tutorialhint", UILayers::AboveAll});
  AddScreen<TutorialFingerViewModel>(services, {"prefabs_screens_tutorialfinger", UILayers::AboveMain});
}

}  // namespace kelpo
