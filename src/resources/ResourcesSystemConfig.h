#pragma once

#include <cstdint>
#include <string>

namespace kelpo {

enum class ResourceSystemMode {
  None = 0,
  Local = 1,   // a folder of this machine
  Remote = 2,  // a server
  // A server that gets version, platform and locale as headers, and has no folders for them.
  ContentDeliveryNetwork = 3
};

// Where the resources come from, and how long they stay.
struct ResourcesSystemConfig {
  std::string BaseUrl;
  ResourceSystemMode Mode = ResourceSystemMode::Remote;
  int RetryCount = 5;  // tries for the catalogue; for a bundle, further tries after the first one
  int MaxParallelBundleTasks = 3;
  bool IgnoreCache = false;                 // download everything afresh
  std::int64_t UnusedBundleLifeTime = 300;  // seconds; a bundle is closed after twice this time
  std::int64_t CleanUpDelay = 100;          // minimum seconds between two clean-ups
};

}  // namespace kelpo
