#include "engine/device/Notifications.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include "foundation/LogManager.h"

namespace kelpo {

void NotificationRecorder::Register(const NotificationChannel& channel) {
  Info(LogOf<NotificationRecorder>(), fmt::format("Registered the notification channel \"{}\".", channel.Id));
}

int NotificationRecorder::Send(const DeviceNotification& notification, const std::string& channel,
                               std::optional<int> id) {
  const int free = _scheduled.empty() ? 1 : _scheduled.rbegin()->first + 1;
  const int chosen = id.value_or(free);
  _scheduled[chosen] = notification;
  Info(
      LogOf<NotificationRecorder>(),
      fmt::format("Scheduled notification {} on channel \"{}\" for {:%F %T} UTC: {}", chosen, channel,
                  std::chrono::time_point_cast<std::chrono::seconds>(notification.Time), notification.Title));
  return chosen;
}

}  // namespace kelpo
