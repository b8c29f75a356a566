#pragma once

#include <chrono>

#include "engine/device/Notifications.h"
#include "ui/Localizer.h"

namespace kelpo {

// Schedules a notification that reminds the player of the game after half a day. There is never more than
// one.
class GameNotificationManager {
 public:
  GameNotificationManager(IDeviceNotifications& device, const ILocalizer& localizer);

  bool IsLaunchedByNotification() const { return _device.HasLaunchedApplication(); }
  void ScheduleNotifications(std::chrono::system_clock::time_point now = std::chrono::system_clock::now());
  void CancelAllNotification();

 private:
  IDeviceNotifications& _device;
  const ILocalizer& _localizer;
};

}  // namespace kelpo
