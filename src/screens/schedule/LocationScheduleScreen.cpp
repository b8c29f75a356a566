#include "screens/schedule/LocationScheduleScreen.h"

#include <algorithm>
#include <cstdint>

#include "client/rooms/RoomController.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/LevelDef.h"

namespace kelpo {

void LocationScheduleModel::OnInitialize() {
  const auto schedule = Checked(_services.Rooms.Room())->RequestContext<LocationScheduleContext>();
  Mirror(schedule->TimeLeft, TimeLeft);
  Mirror(schedule->CurrentLocationId, CurrentLocationId);
  Follow(schedule->CurrentDay)
      .Subscribe([this, schedule](int today) { UpdateLocations(today, schedule->LocationsIdsByDays()); })
      .AddTo(Alive);
}

// After the last day comes one more entry, for the time after the schedule. Its LocationId is the number of
// days, which says nothing about the arena. After a week, that is the tutorial's level: its picture is shown.
void LocationScheduleModel::UpdateLocations(int today, const List<int>& locationsIdsByDays) {
  static constexpr const char* DayNames[] = {"BUTTON_LOCATION_IN_PAST", "BUTTON_LOCATION_YESTERDAY",
                                             "BUTTON_LOCATION_TODAY", "BUTTON_LOCATION_TOMORROW",
                                             "BUTTON_LOCATION_SOON"};
  Locations.Dispose();
  const int count = static_cast<int>(locationsIdsByDays.size());
  for (int day = 0; day <= count; ++day) {
    Locations.AddNew([&](LocationScheduleLocationModel& it) {
      const int id = day < count ? locationsIdsByDays[static_cast<std::size_t>(day)] : day;
      const bool isKnown = day < count || id == TutorialLevel;
      it.HasPicture = isKnown && BaseDataFacade::Instance().LevelDefs.Find(id) != nullptr;
      it.LocationId = id;
      it.Header = FormatText("BUTTON_LOCATION_{0}_HEADER", {it.LocationId()});
      it.DayName = DayNames[std::clamp<std::int64_t>(std::int64_t{day} - today + 2, 0, 4)];
      it.IsCurrent = day == today;
    });
  }
  CurrentDayIndex = today;
}

void LocationScheduleLocationViewModel::OnInitialize() {
  const auto show = [this](int id) {
    LoadIcon(LocationBigIcon, "atlases_scenes_common_bigicons",
             "BigIcon_" + (Model->HasPicture ? std::to_string(id) : "SOON"));
  };
  Follow(Model->LocationId).Subscribe(show).AddTo(Alive);
}

void LocationScheduleViewModel::OnInitialize() {
  ViewModelBaseWithTopControls::OnInitialize();
  Show(Model->Locations, Locations);
  const auto show = [this](int id) {
    if (id != 0) LoadIcon(LocationBackgroundImage, FormatText("atlases_scenes_{0}_meta", {id}), "Background");
  };
  Follow(Model->CurrentLocationId).Subscribe(show).AddTo(Alive);
}

}  // namespace kelpo
