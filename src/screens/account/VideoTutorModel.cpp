#include "screens/account/VideoTutorModel.h"

#include "client/contexts/TitleScreenContext.h"
#include "client/rooms/RoomController.h"
#include "engine/device/Settings.h"

namespace kelpo {

void VideoTutorModel::OnDispose() {
  const bool wasShown = _services.Settings.FindInt("IsTutorShown").value_or(0) > 0;
  _services.Settings.Set("IsTutorShown", 1);
  if (!wasShown) Checked(_services.Rooms.Room())->RequestContext<TitleScreenContext>()->StartBattle();
}

}  // namespace kelpo
