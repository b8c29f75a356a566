#include "app/GameNotificationManager.h"

#include <ctime>

#include "foundation/LogManager.h"

namespace kelpo {
namespace {

constexpr const char* Channel = "default_chanel_id";
constexpr int Reminder = 0;

// In twelve hours, but not before ten in the morning.
std::chrono::system_clock::time_point DeliveryTime(std::chrono::system_clock::time_point now) {
  const auto later = now + std::chrono::hours(12);
  const std::time_t seconds = std::chrono::system_clock::to_time_t(later);
  std::tm local{};
  localtime_r(&seconds, &local);
  return local.tm_hour <= 9 ? later + std::chrono::hours(10 - local.tm_hour) : later;
}

}  // namespace

GameNotificationManager::GameNotificationManager(IDeviceNotifications& device, const ILocalizer& localizer)
    : _device(device), _localizer(localizer) {
  _device.Register({Channel, "Arena", "DefaultChanelForAnyNotifications", 4});
}

void GameNotificationManager::ScheduleNotifications(std::chrono::system_clock::time_point now) {
  const DeviceNotification reminder{.Title = _localizer.Localize("PUSH_RETURN_BACK_HEADER"),
                                    .Body = _localizer.Localize("PUSH_RETURN_BACK_TEXT"),
                                    .SmallIcon = "ic_kelpo",
                                    .Time = DeliveryTime(now)};
  _device.Send(reminder, Channel, Reminder);
  Info(LogOf<GameNotificationManager>(), "schedule notifications " + reminder.Title);
}

void GameNotificationManager::CancelAllNotification() {
  _device.DismissAll();
  _device.CancelAllScheduled();
}

}  // namespace kelpo
