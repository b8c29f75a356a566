#include "screens/topcontrols/TopControlsContainer.h"

#include "client/rooms/RoomController.h"

namespace kelpo {

void TopControlsContainerModel::OnInitialize() {
  _profile = Checked(_services.Rooms.Room())->RequestContext<UserProfileContext>();
}

std::vector<std::string> TopControlsContainerViewModel::Groups() const {
  std::vector<std::string> groups;
  if (Model->ShowBackButton) groups.emplace_back("BackButton");
  if (Model->ShowCurrenciesPanel) groups.emplace_back("CurrencyPanel");
  return groups;
}

}  // namespace kelpo
