#include "engine/widgets/ToolWindows.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include <algorithm>
#include <span>

#include "engine/input/UserInput.h"
#include "engine/picture/DrawList.h"
#include "engine/picture/Font.h"
#include "engine/picture/Painter.h"
#include "engine/stage/Stage.h"
#include "foundation/LogManager.h"

namespace kelpo {

namespace {

constexpr float GlyphHeight = 18;

std::unique_ptr<Texture> DrawGlyphs(ImFontAtlas& atlas) {
  const std::span<const std::byte> file = Font::Default()->File();
  ImFontConfig config;
  config.FontDataOwnedByAtlas = false;
  atlas.AddFontFromMemoryTTF(const_cast<std::byte*>(file.data()), static_cast<int>(file.size()), GlyphHeight,
                             &config);

  unsigned char* alphas = nullptr;
  int width = 0;
  int height = 0;
  atlas.GetTexDataAsAlpha8(&alphas, &width, &height);
  Image image(width, height);
  std::transform(alphas, alphas + width * height, image.Data(),
                 [](unsigned char a) { return Pixel{a, a, a, a}; });
  return std::make_unique<Texture>(std::move(image));
}

// ImGui's y grows downwards, and its colours aren't multiplied by their alpha.
Vertex ToVertex(const ImDrawVert& vertex, float screenHeight) {
  const ImVec4 color = ImGui::ColorConvertU32ToFloat4(vertex.col);
  return {vertex.pos.x, screenHeight - vertex.pos.y, vertex.uv.x, vertex.uv.y,
          Color(color.x, color.y, color.z, color.w)};
}

}  // namespace

ToolWindows::ToolWindows(Stage& stage) : _stage(stage), _context(ImGui::CreateContext()) {
  ImGui::GetIO().IniFilename = nullptr;  // no settings file
  _glyphs = DrawGlyphs(*ImGui::GetIO().Fonts);
  stage.The<UserInput>();
  stage.The<Painter>().AddScreen([this](DrawList& list) { Draw(list); }, 1);
}

ToolWindows::~ToolWindows() { ImGui::DestroyContext(_context); }

void ToolWindows::Draw(DrawList& list) {
  std::erase_if(_windows, [](const Window& window) { return !window.Owner; });
  if (std::ranges::none_of(_windows, [](const Window& window) { return window.Owner->IsOn(); })) return;
  ReadInput();
  ImGui::NewFrame();
  for (std::size_t i = 0; i < _windows.size(); ++i) {  // a window may add another one
    if (!_windows[i].Owner || !_windows[i].Owner->IsOn()) continue;
    try {
      std::function(_windows[i].Show)();
    } catch (const std::exception& error) {
      Error(LogOf<ToolWindows>(), "A tool window failed.", error);
      ImGui::ErrorCheckEndFrameRecover(nullptr);  // closes the windows that `show` left open
    }
  }
  ImGui::Render();
  Paint(list);
}

void ToolWindows::ReadInput() const {
  ImGuiIO& io = ImGui::GetIO();
  const Vector2 screen = _stage.The<Painter>().ScreenSize();
  io.DisplaySize = {screen.x, screen.y};
  io.DeltaTime = std::max(_stage.Clock.UnscaledDelta, 0.001f);

  const UserInput& input = _stage.The<UserInput>();
  const auto isHeld = [](const Touch& touch) { return touch.Phase < TouchPhase::Ended; };
  io.MouseDown[0] = input.HasNewTouch() || std::ranges::any_of(input.Touches(), isHeld);
  const Vector2 pointer = input.Touches().empty() ? input.MousePosition() : input.Touches().front().Position;
  io.MousePos = {pointer.x, screen.y - pointer.y};
  io.MouseWheel = input.Wheel().y;
}

void ToolWindows::Paint(DrawList& list) const {
  const ImDrawData& data = *ImGui::GetDrawData();
  const float height = data.DisplaySize.y;
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> indices;
  for (int i = 0; i < data.CmdListsCount; ++i) {
    const ImDrawList* window = data.CmdLists[i];
    for (const ImDrawCmd& command : window->CmdBuffer) {
      const std::span used(window->IdxBuffer.Data + command.IdxOffset, command.ElemCount);
      if (used.empty()) continue;
      const auto [first, last] = std::ranges::minmax(used);
      vertices.clear();
      for (int v = first; v <= last; ++v) vertices.push_back(ToVertex(window->VtxBuffer[v], height));
      indices.clear();
      for (const ImDrawIdx index : used) indices.push_back(static_cast<std::uint16_t>(index - first));

      const ImVec4& clip = command.ClipRect;  // left, top, right, bottom
      list.SetClip(Rect::MinMaxRect(clip.x, height - clip.w, clip.z, height - clip.y));
      list.Add(*_glyphs, vertices, indices);
    }
  }
  list.SetClip({});
}

}  // namespace kelpo
