#pragma once

#include <functional>
#include <string>
#include <utility>

#include "foundation/FixedConcurrentQueue.h"
#include "foundation/NetStatistics.h"
#include "foundation/Vector2.h"

namespace kelpo {

// Data that the debug tools show. Any thread may add to the queue and the statistics.
struct DebugToolsProvider {
  static constexpr int NetStatAvgCount = 100;

  // Positions with their colours, as "1;0.5;0". The match removes them from the queue to draw them.
  static inline FixedConcurrentQueue<std::pair<Vector2, std::string>> DebugColoredDots{};
  static inline NetStatistics IncomingNetStat{NetStatAvgCount, "Incoming"};
  static inline NetStatistics OutgoingNetStat{NetStatAvgCount, "Outgoing"};
  static inline std::function<void()> DebugAction;  // for a developer's own use: nothing here calls it
};

}  // namespace kelpo
