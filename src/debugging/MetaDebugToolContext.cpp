#include "debugging/MetaDebugToolContext.h"

#include "foundation/LogManager.h"

namespace kelpo {
namespace {

constexpr int DefaultMapId = 0;  // follows the calendar
constexpr int CustomMapId = 1;

}  // namespace

MetaDebugToolContext::MetaDebugToolContext(const PingHandler& pingHandler, DebugApiTool& debugApiTool)
    : BaseDebugToolContext(pingHandler) {
  ILogger& log = LogOf<MetaDebugToolContext>();
  using Tool = DebugToolsButton;
  Categories.push_back({"meta test tools",
                        {Tool::Button("debug!", [&log] { Debug(log, "debug tools debug test text"); }),
                         Tool::Button("warningng!", [&log] { Warn(log, "debug tools warning test text"); }),
                         Tool::Toggle("warningng toggle!",
                                      [&log](bool isOn) {
                                        Warn(log, isOn ? "debug tools toggle test text is checked"
                                                       : "debug tools toggle test text is unchecked");
                                      }),
                         Tool::Toggle("Use map id-1", [&debugApiTool](bool isOn) {
                           debugApiTool.SetScheduleLocation(isOn ? CustomMapId : DefaultMapId);
                         })}});
  Categories.push_back(
      {"cheat menu",
       {Tool::Button("HandChest", [&debugApiTool] { debugApiTool.HandChest(); }),
        Tool::Button("ResetTutorial", [&debugApiTool] { debugApiTool.ResetTutorial(); }),
        Tool::Button("HandAllInventory", [&debugApiTool] { debugApiTool.HandAllInventory(); })}});
}

}  // namespace kelpo
