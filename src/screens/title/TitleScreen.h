#pragma once

#include <string>

#include "client/contexts/ChestContext.h"
#include "client/contexts/TitleScreenContext.h"
#include "foundation/TextFormat.h"
#include "screens/topcontrols/ViewModelBaseWithTopControls.h"

namespace kelpo {

// The main menu: today's arena, the next chest, and the buttons to all other menus.
class TitleScreenModel final : public ModelBase {
 public:
  explicit TitleScreenModel(const ScreenServices& services)
      : IsSoundEnable(this, "IsSoundEnable", !services.AreSoundsMuted()), _services(services) {}

  Link<TitleScreenContext> Title = nullptr;
  Link<ChestContext> Chests = nullptr;
  Reactive<bool> IsSoundEnable;

 private:
  void OnInitialize() override;

  const ScreenServices& _services;
};

class TitleScreenViewModel final : public ViewModelBaseWithTopControls<TitleScreenModel> {
 public:
  using ViewModelBaseWithTopControls::ViewModelBaseWithTopControls;

  Text PlayerName{this, "PlayerName", [this] { return Model->Title->PlayerName(); }};
  Icon PlayerAvatarIcon{this, "PlayerAvatarIcon"};
  Rig PlayerRigSkeletonBuilderResult{this, "PlayerRigSkeletonBuilderResult"};
  Text ArenaButtonRatingValue{this, "ArenaButtonRatingValue",
                              [this] { return std::to_string(Model->Title->BattleRating); }};

  // Notifications on the buttons.
  Flag ArsenalButtonNotificationShown{this, "ArsenalButtonNotificationShown",
                                      [this] { return Model->Title->ArsenalNotificationCount > 0; }};
  Text ArsenalButtonNotificationCountValue{this, "ArsenalButtonNotificationCountValue", [this] {
                                             return std::to_string(Model->Title->ArsenalNotificationCount);
                                           }};
  Flag ShopButtonNotificationShown{this, "ShopButtonNotificationShown",
                                   [this] { return Model->Title->ShopNotificationCount > 0; }};
  Text ShopButtonNotificationCountValue{this, "ShopButtonNotificationCountValue", [this] {
                                          return std::to_string(Model->Title->ShopNotificationCount);
                                        }};
  Flag SkinsButtonNotificationShown{this, "SkinsButtonNotificationShown",
                                    [this] { return Model->Title->SkinsNotificationCount > 0; }};
  Text SkinsButtonNotificationCountValue{this, "SkinsButtonNotificationCountValue", [this] {
                                           return std::to_string(Model->Title->SkinsNotificationCount);
                                         }};

  // The progress towards the next chest.
  Text ChestForBattlePointsValue{this, "ChestForBattlePointsValue", [this] {
                                   const int needed = Model->Title->RequireChestBattlePointsBP;
                                   const int points = Model->Title->CurrentChestBattlePointsBP;
                                   return std::to_string(std::min(points, needed)) + "/" +
                                          std::to_string(needed);
                                 }};
  Computed<float> ChestForBattlePointsFillAmount{this, "ChestForBattlePointsFillAmount", [this] {
                                                   return float(Model->Title->CurrentChestBattlePointsBP) /
                                                          float(Model->Title->RequireChestBattlePointsBP);
                                                 }};
  Icon ChestForBattlePointsIcon{this, "ChestForBattlePointsIcon"};
  Flag ChestForBattlePointsNotificationShown{this, "ChestForBattlePointsNotificationShown",
                                             [this] { return Model->Title->ChestNotificationCount > 0; }};
  Text ChestForBattlePointsNotificationCountValue{
      this, "ChestForBattlePointsNotificationCountValue",
      [this] { return std::to_string(Model->Title->ChestNotificationCount); }};
  Text ChestsTimerLeftValue{this, "ChestsTimerLeftValue",
                            [this] { return IntToTimeString(Model->Chests->TimeLeft, "hh\\:mm"); }};

  // Today's arena.
  Icon LocationIcon{this, "LocationIcon"};
  Icon LocationBackgroundImage{this, "LocationBackgroundImage"};
  Text LocationButtonTitle{this, "LocationButtonTitle",
                           [this] { return LocationText("BUTTON_LOCATION_{0}_TITLE"); }};
  Text LocationButtonMessage{this, "LocationButtonMessage",
                             [this] { return LocationText("BUTTON_LOCATION_{0}_MESSAGE"); }};
  Text LocationButtonTimeLeftValue{this, "LocationButtonTimeLeftValue", [this] {
                                     return IntToTimeString(Model->Title->LocationTimeLeft, "hh\\:mm");
                                   }};

  Command BattleClickHandler{this, "BattleClickHandler", [this] { Model->Title->StartBattle(); }};
  Command TutorialClickHandler{this, "TutorialClickHandler", [this] { GoToTutorial(); }};
  Command ShareFeedbackClickHandler{this, "ShareFeedbackClickHandler", [this] { ShareFeedback(); }};
  Command SoundEnableClickHandler{this, "SoundEnableClickHandler", [this] {
                                    Model->IsSoundEnable = !Model->IsSoundEnable;
                                    Services.MuteSounds(!Model->IsSoundEnable);
                                  }};
  Command ArsenalClickHandler{this, "ArsenalClickHandler", [this] { OpenArsenal(); }};
  Command SkinShopClickHandler{this, "SkinShopClickHandler", [this] { OpenShop(); }};
  Command SkinsClickHandler{this, "SkinsClickHandler", [this] { OpenSkins(); }};
  Command ChestsClickHandler{this, "ChestsClickHandler", [this] { OpenChests(); }};
  Command LocationScheduleClickHandler{this, "LocationScheduleClickHandler", [this] { OpenSchedule(); }};
  Command CharacterNamePanelClickHandler{this, "CharacterNamePanelClickHandler", [this] { OpenName(); }};

 private:
  void OnInitialize() override;
  void GoToTutorial();
  void ShareFeedback();
  void OpenArsenal();
  void OpenShop();
  void OpenSkins();
  void OpenChests();
  void OpenSchedule();
  void OpenName();

  std::string LocationText(const char* key) const {
    const int id = Model->Title->LocationId;
    return id == 0 ? "" : Localize(FormatText(key, {id}));  // 0: not received from the server yet
  }
};

}  // namespace kelpo
