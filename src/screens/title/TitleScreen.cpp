#include "screens/title/TitleScreen.h"

#include "client/rooms/RoomController.h"
#include "definitions/SkinDef.h"
#include "foundation/LogManager.h"
#include "screens/IconHelper.h"
#include "screens/account/RegistrationScreen.h"
#include "screens/arsenal/ArsenalScreen.h"
#include "screens/chests/ChestsScreen.h"
#include "screens/schedule/LocationScheduleScreen.h"
#include "screens/shop/ShopScreens.h"
#include "screens/title/FeedbackMail.h"
#include "ui/MessageBox.h"

namespace kelpo {

void TitleScreenModel::OnInitialize() {
  const BaseRoom& room = *Checked(_services.Rooms.Room());
  Title = room.RequestContext<TitleScreenContext>();
  Chests = room.RequestContext<ChestContext>();
}

void TitleScreenViewModel::OnInitialize() {
  ViewModelBaseWithTopControls::OnInitialize();
  const auto showPlayer = [this](const std::shared_ptr<const PlayerDescriptor>& player) {
    if (player == nullptr) return;
    LoadIcon(PlayerAvatarIcon, "atlases_avatars", player->SkinDef->Name);
    LoadHero(PlayerRigSkeletonBuilderResult, *player);
  };
  const auto showChest = [this](const std::string& icon) {
    LoadIcon(ChestForBattlePointsIcon, "atlases_icons_chests", IconHelper::ChestSpriteName(icon));
  };
  const auto showLocation = [this](int id) {
    if (id == 0) return;  // not received from the server yet
    const std::string atlas = FormatText("atlases_scenes_{0}_meta", {id});
    const auto fail = [id] {
      Error(LogOf<TitleScreenViewModel>(),
            "Unable to load location atlas for title screen: " + std::to_string(id));
    };
    LoadIcon(LocationIcon, atlas, "Icon", fail);
    LoadIcon(LocationBackgroundImage, atlas, "Background", [] {});  // the first failure is logged already
  };
  Follow(Model->Title->PlayerDescriptor).Subscribe(showPlayer).AddTo(Alive);
  Follow(Model->Title->ChestIcon).Subscribe(showChest).AddTo(Alive);
  Follow(Model->Title->LocationId).Subscribe(showLocation).AddTo(Alive);
}

void TitleScreenViewModel::GoToTutorial() {
  Trace(LogOf<TitleScreenModel>(), "goto tutorial");
  Model->Title->StartTutorial();
}
void TitleScreenViewModel::ShareFeedback() {
  Debug(LogOf<TitleScreenModel>(), "share feedback");
  OpenFeedbackMail(Services.Machine, Services.SupportEmail);
  // It's unknown whether a mail program was found, so the address is shown, too.
  SystemMessage(Services.Screens, Localize("ICON_SHARE_FEEDBACK_NAME"), Services.SupportEmail,
                {{.Caption = Localize("BUTTON_OKAY_TEXT"), .IsDefault = true}});
}
void TitleScreenViewModel::OpenArsenal() { Services.Screens.ShowView<ArsenalViewModel>(); }
void TitleScreenViewModel::OpenShop() { Services.Screens.ShowView<ShopViewModel>(); }
void TitleScreenViewModel::OpenSkins() { Services.Screens.ShowView<SkinsViewModel>(); }
void TitleScreenViewModel::OpenChests() { Services.Screens.ShowView<ChestsViewModel>(); }
void TitleScreenViewModel::OpenSchedule() { Services.Screens.ShowView<LocationScheduleViewModel>(); }
void TitleScreenViewModel::OpenName() { Services.Screens.ShowView<RegistrationViewModel>(); }

}  // namespace kelpo
