#include "debugging/BaseDebugToolContext.h"

#include <imgui/imgui.h>

#include <algorithm>

#include "client/link/PingHandler.h"
#include "engine/stage/Clock.h"

namespace kelpo {

BaseDebugToolContext::BaseDebugToolContext(const PingHandler& pingHandler) : _pingHandler(pingHandler) {
  Categories.push_back({"debug info",
                        {DebugToolsButton::Toggle("ShowPing", [this](bool isOn) { _showsPing = isOn; }),
                         DebugToolsButton::Toggle("ShowFPS", [this](bool isOn) { _showsFps = isOn; })}});
}

void BaseDebugToolContext::Update(const Clock& clock) {
  if (clock.UnscaledDelta <= 0) return;
  _currentFps = 1 / clock.UnscaledDelta;
  if (clock.UnscaledTime - _fpsTime > ResetFPSDelay) {
    _minFps = _maxFps = _currentFps;
    _fpsTime = clock.UnscaledTime + ResetFPSDelay;
  }
  _minFps = std::min(_minFps, _currentFps);
  _maxFps = std::max(_maxFps, _currentFps);
}

void BaseDebugToolContext::OnGUI() const {
  ImGui::SetNextWindowPos({0, 0}, ImGuiCond_Once);
  ImGui::SetNextWindowSizeConstraints({180, 80}, {1000, 1000});
  ImGui::Begin("debug info", nullptr, ImGuiWindowFlags_AlwaysAutoResize);
  if (_showsFps) ImGui::Text("fps:%03.0f(min:%03.0f, max:%03.0f)", _currentFps, _minFps, _maxFps);
  if (_showsPing) {
    const char* const quality = _pingHandler.IsCriticalPing    ? "critical"
                                : _pingHandler.IsBadConnection ? "bad_connection"
                                                               : "normal";
    ImGui::Text("ping(%s):%dms", quality, _pingHandler.PingValueMs());
  }
  DrawWindowContent();
  ImGui::End();
}

}  // namespace kelpo
