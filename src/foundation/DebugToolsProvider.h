#pragma once

#include <functional>
#include <string>
#include <utility>

#include "foundation/FixedConcurrentQueue.h"
#include "foundation/NetStatistics.h"
#include "foundation/Vector2.h"

namespace kelpo {

// What the debug tools show, for any code and any thread to fill.
struct DebugToolsProvider {
  static constexpr int NetStatAvgCount = 100;

  // Positions and colours, as "1;0.5;0". The match draws and removes them.
  static inline FixedConcurrentQueue<std::pair<Vector2, std::string>> DebugColoredDots{};
  static inline NetStatistics IncomingNetStat{NetStatAvgCount, "Incoming"};
  static inline NetStatistics OutgoingNetStat{NetStatAvgCount, "Outgoing"};
  static inline std::function<void()> DebugAction;
};

}  // namespace kelpo
