#pragma once

#include "debugging/BaseDebugToolContext.h"
#include "debugging/DebugApiTool.h"

namespace kelpo {

// In the menu: commands to the server.
class MetaDebugToolContext final : public BaseDebugToolContext {
 public:
  MetaDebugToolContext(const PingHandler& pingHandler, DebugApiTool& debugApiTool);
};

}  // namespace kelpo
