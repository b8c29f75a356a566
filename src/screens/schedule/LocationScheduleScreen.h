#pragma once

#include <string>

#include "client/contexts/LocationScheduleContext.h"
#include "foundation/TextFormat.h"
#include "screens/topcontrols/ViewModelBaseWithTopControls.h"

namespace kelpo {

// One day of the schedule, and the arena that is played then.
class LocationScheduleLocationModel final : public ModelBase {
 public:
  Reactive<std::string> Header{this, "Header"};  // both are keys of texts
  Reactive<std::string> DayName{this, "DayName"};
  Reactive<bool> IsCurrent{this, "IsCurrent"};
  Reactive<bool> HasPicture{this, "HasPicture"};  // false: it isn't known yet which arena will be played
  Reactive<int> LocationId{this, "LocationId"};
};

// Which arena is played on which day.
class LocationScheduleModel final : public ModelBase {
 public:
  explicit LocationScheduleModel(const ScreenServices& services) : _services(services) {}

  ModelCollection<LocationScheduleLocationModel> Locations;
  Reactive<int> TimeLeft{this, "TimeLeft"};  // seconds until the next day
  Reactive<int> CurrentLocationId{this, "CurrentLocationId"};
  Reactive<int> CurrentDayIndex{this, "CurrentDayIndex"};

 private:
  void OnInitialize() override;
  void OnDispose() override { Locations.Dispose(); }
  void UpdateLocations(int today, const List<int>& locationsIdsByDays);

  const ScreenServices& _services;
};

class LocationScheduleLocationViewModel final : public ScreenViewModel<LocationScheduleLocationModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text HeaderLabel{this, "HeaderLabel", [this] {
                     return Localize(Model->HasPicture ? Model->Header() : "BUTTON_LOCATION_SOON_HEADER");
                   }};
  Text DayNameLabel{this, "DayNameLabel", [this] { return Localize(Model->DayName()); }};
  Icon LocationBigIcon{this, "LocationBigIcon"};
  Flag IsShowPreloading{this, "IsShowPreloading", [this] { return LocationBigIcon() == nullptr; }};

 private:
  void OnInitialize() override;
};

class LocationScheduleViewModel final : public ViewModelBaseWithTopControls<LocationScheduleModel> {
 public:
  using ViewModelBaseWithTopControls::ViewModelBaseWithTopControls;

  ViewModelCollection<LocationScheduleLocationViewModel> Locations{this, "Locations"};
  Text TimeLeftValue{this, "TimeLeftValue", [this] { return IntToTimeString(Model->TimeLeft, "hh\\:mm"); }};
  Icon LocationBackgroundImage{this, "LocationBackgroundImage"};

 private:
  void OnInitialize() override;
  bool ShowBackButton() const override { return true; }
};

}  // namespace kelpo
