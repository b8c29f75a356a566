#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/stage/Component.h"

struct ImGuiContext;

namespace kelpo {

class DrawList;
class Stage;
class Texture;

// Plain windows for tools, drawn on top of everything with the functions of <imgui/imgui.h>:
//
//     Owner().Stage().The<ToolWindows>().Add(*this, [this] {
//       ImGui::Begin("debug info");
//       ImGui::Text("fps: %d", _framesPerSecond);
//       ImGui::End();
//     });
class ToolWindows {
 public:
  explicit ToolWindows(Stage& stage);
  ~ToolWindows();

  // Calls `show` in every frame while the component is on, until the component is destroyed.
  void Add(Component& owner, std::function<void()> show) { _windows.push_back({&owner, std::move(show)}); }

 private:
  struct Window {
    Handle<Component> Owner;
    std::function<void()> Show;
  };

  void Draw(DrawList& list);
  void ReadInput() const;
  void Paint(DrawList& list) const;

  Stage& _stage;
  std::vector<Window> _windows;
  ImGuiContext* _context;
  std::unique_ptr<Texture> _glyphs;
};

}  // namespace kelpo
