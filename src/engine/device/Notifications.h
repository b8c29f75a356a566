#pragma once

#include <chrono>
#include <map>
#include <optional>
#include <string>

namespace kelpo {

struct DeviceNotification {
  std::string Title;
  std::string Body;
  std::string SmallIcon;
  std::string LargeIcon;
  std::optional<int> Number;  // on the application's icon
  std::chrono::system_clock::time_point Time;
};

struct NotificationChannel {
  std::string Id;
  std::string Name;
  std::string Description;
  int Importance = 3;  // 4: high
};

// Notifications that the device shows when their time has come, whether the game runs or not.
class IDeviceNotifications {
 public:
  virtual ~IDeviceNotifications() = default;

  virtual void Register(const NotificationChannel& channel) = 0;

  // Schedules a notification and returns its id. It replaces an earlier one with the same id; without an id
  // it gets a new one.
  virtual int Send(const DeviceNotification& notification, const std::string& channel,
                   std::optional<int> id) = 0;

  virtual void CancelScheduled(int id) = 0;  // not shown yet
  virtual void CancelAllScheduled() = 0;
  virtual void Dismiss(int id) = 0;  // already shown
  virtual void DismissAll() = 0;

  virtual bool HasLaunchedApplication() const = 0;  // the player started the game by tapping one
};

// For devices without notifications: only logs scheduled ones, and remembers them until the game ends.
class NotificationRecorder final : public IDeviceNotifications {
 public:
  void Register(const NotificationChannel& channel) override;
  int Send(const DeviceNotification& notification, const std::string& channel,
           std::optional<int> id) override;
  void CancelScheduled(int id) override { _scheduled.erase(id); }
  void CancelAllScheduled() override { _scheduled.clear(); }
  void Dismiss(int) override {}
  void DismissAll() override {}
  bool HasLaunchedApplication() const override { return false; }

  const std::map<int, DeviceNotification>& Scheduled() const { return _scheduled; }

 private:
  std::map<int, DeviceNotification> _scheduled;
};

}  // namespace kelpo
