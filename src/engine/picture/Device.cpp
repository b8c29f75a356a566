#include "engine/picture/Device.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdlib>
#include <stdexcept>

#include "engine/picture/Context.h"
#include "engine/picture/LostDisplay.h"
#include "engine/picture/SoftwareRendering.h"

namespace kelpo {

namespace {

constexpr const char* VertexShader = R"(#version 140
in vec2 place;
in vec2 pixel;
in vec4 light;
in vec3 dark;
uniform vec4 view;
uniform sampler2D sheet;
noperspective out vec2 at;
noperspective out vec4 lightColor;
noperspective out vec3 darkColor;
void main() {
  gl_Position = vec4(place * view.xy + view.zw, 0, 1);
  at = pixel / vec2(textureSize(sheet, 0));
  lightColor = light;
  darkColor = dark;
})";

constexpr const char* FragmentShader = R"(#version 140
noperspective in vec2 at;
noperspective in vec4 lightColor;
noperspective in vec3 darkColor;
uniform sampler2D sheet;
out vec4 result;
void main() {
  vec4 color = texture(sheet, at);
  result = vec4(color.rgb * lightColor.rgb + (color.aaa - color.rgb) * darkColor, color.a * lightColor.a);
})";

bool HasDisplay() {
  const auto isSet = [](const char* name) {
    const char* value = std::getenv(name);
    return value != nullptr && *value != '\0';
  };
  return isSet("DISPLAY") || isSet("WAYLAND_DISPLAY");
}

void AddShader(std::uint32_t program, std::uint32_t kind, const char* text) {
  const std::uint32_t shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int isCompiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
  if (isCompiled == 0) {
    char log[1024] = "";
    glGetShaderInfoLog(shader, sizeof(log), nullptr, log);
    throw std::runtime_error(fmt::format("A shader doesn't compile: {}", log));
  }
  glAttachShader(program, shader);
  glDeleteShader(shader);
}

void DescribeVertices(std::uint32_t program) {
  const auto describe = [=](const char* input, int count, std::uint32_t type, std::size_t offset) {
    const auto index = static_cast<std::uint32_t>(glGetAttribLocation(program, input));
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, GL_TRUE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
  };
  describe("place", 2, GL_FLOAT, offsetof(Vertex, X));
  describe("pixel", 2, GL_FLOAT, offsetof(Vertex, U));
  describe("light", 4, GL_UNSIGNED_BYTE, offsetof(Vertex, Colors) + offsetof(Tint, Light));
  describe("dark", 3, GL_UNSIGNED_BYTE, offsetof(Vertex, Colors) + offsetof(Tint, Dark));
}

// Maps drawn coordinates to OpenGL's clip space. Targets are drawn upside down, as a texture's first row is
// its upper one.
struct Projection {
  float ScaleX, ScaleY, X, Y;

  Projection(const Rect& area, bool isTarget) {
    ScaleX = 2 / area.width;
    ScaleY = (isTarget ? -2 : 2) / area.height;
    X = -ScaleX * area.Center().x;
    Y = -ScaleY * area.Center().y;
  }

  // Limits drawing to `part`; nullopt: no limit.
  void Cut(const std::optional<Rect>& part, int width, int height) const {
    (part ? glEnable : glDisable)(GL_SCISSOR_TEST);
    if (!part) return;
    const auto toPixel = [](float place, float scale, float shift, int size) {
      const float pixel = (place * scale + shift + 1) / 2 * static_cast<float>(size);
      return std::clamp(static_cast<int>(std::lround(pixel)), 0, size);
    };
    const int left = toPixel(part->x, ScaleX, X, width);
    const int right = toPixel(part->XMax(), ScaleX, X, width);
    const auto [low, high] =
        std::minmax({toPixel(part->y, ScaleY, Y, height), toPixel(part->YMax(), ScaleY, Y, height)});
    glScissor(left, low, std::max(0, right - left), high - low);
  }
};

std::optional<Rect> Common(const std::optional<Rect>& a, const std::optional<Rect>& b) {
  return a && b ? a->Intersect(*b).value_or(Rect{}) : a ? a : b;
}

}  // namespace

Device* Device::_current = nullptr;

Device::Device(const std::string& title, int width, int height, bool isHidden)
    : _context(isHidden || !HasDisplay() ? Context::OpenHidden() : Context::OpenWindow(title, width, height)),
      _width(width),
      _height(height) {
  if (Window() == nullptr) _frame = std::make_unique<Texture>(width, height);

  _program = glCreateProgram();
  AddShader(_program, GL_VERTEX_SHADER, VertexShader);
  AddShader(_program, GL_FRAGMENT_SHADER, FragmentShader);
  glLinkProgram(_program);
  glUseProgram(_program);
  _viewUniform = glGetUniformLocation(_program, "view");

  glGenVertexArrays(1, &_vertexArray);
  glBindVertexArray(_vertexArray);
  glGenBuffers(2, _buffers);
  glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
  DescribeVertices(_program);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

  if (Context::IsDrawnByProcessor()) _software = std::make_unique<SoftwareRendering>(*this);
  FollowWindow();
  _current = this;
}

Device::~Device() {
  _current = nullptr;
  glDeleteBuffers(2, _buffers);
  glDeleteVertexArrays(1, &_vertexArray);
  glDeleteProgram(_program);
}

SDL_Window* Device::Window() const { return _context->Window(); }

bool Device::IsSeen() const {
  return Window() == nullptr ||
         (SDL_GetWindowFlags(Window()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) == 0;
}

void Device::SetIcon(Image icon) {
  // If the X server has gone away, sending this much data would never end. Handling events notices that.
  SDL_PumpEvents();
  if (IsDisplayLost()) return;
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.Data(), icon.Width(), icon.Height(), 32,
                                                            icon.Width() * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(Window(), surface);
  SDL_FreeSurface(surface);
}

GraphicsFacts Device::Facts() const {
  const auto text = [](GLenum what) { return reinterpret_cast<const char*>(glGetString(what)); };
  GraphicsFacts facts{text(GL_VENDOR), text(GL_RENDERER), text(GL_VERSION)};
  int kilobytes = 0;
  if (epoxy_has_gl_extension("GL_NVX_gpu_memory_info")) {
    glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, &kilobytes);
  }
  facts.MemorySize = kilobytes / 1024;
  return facts;
}

void Device::Draw(const DrawList& list, const Framing& framing) {
  const int width = framing.Target != nullptr ? framing.Target->Width() : _width;
  const int height = framing.Target != nullptr ? framing.Target->Height() : _height;
  const Projection projection(framing.Area, framing.Target != nullptr || _frame != nullptr);
  const std::optional<Rect> part = _software ? _software->ChangedPart(list, framing) : std::nullopt;
  Bind(framing.Target);
  glViewport(0, 0, width, height);
  projection.Cut(part, width, height);
  if (framing.Background) {
    const Color& color = *framing.Background;
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
  }

  if (!list.IsEmpty()) Upload(list);
  glUniform4f(_viewUniform, projection.ScaleX, projection.ScaleY, projection.X, projection.Y);

  std::size_t begin = 0;
  for (const DrawList::Batch& batch : list._batches) {
    if (_software && _textures.IsTarget(batch.Sheet)) _software->EndScene();
    (batch.IsOpaque ? glDisable : glEnable)(GL_BLEND);
    projection.Cut(Common(batch.Clip, part), width, height);
    glBindTexture(GL_TEXTURE_2D, _textures.SheetId(batch.Sheet));
    glDrawElements(GL_TRIANGLES, static_cast<int>(batch.End - begin), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(begin * sizeof(std::uint32_t)));
    begin = batch.End;
  }
  if (_software) _software->EndScene();
}

void Device::Bind(const Texture* target) {
  if (target == nullptr) target = _frame.get();
  glBindFramebuffer(GL_FRAMEBUFFER, target != nullptr ? _textures.FramebufferOf(*target) : 0);
}

void Device::Upload(const DrawList& list) {
  const auto fill = [](std::uint32_t target, const auto& items) {
    glBufferData(target, static_cast<GLsizeiptr>(items.size() * sizeof(items[0])), items.data(),
                 GL_STREAM_DRAW);
  };
  fill(GL_ARRAY_BUFFER, list._vertices);
  fill(GL_ELEMENT_ARRAY_BUFFER, list._indices);
}

Image Device::Read(const Texture* target) {
  const bool hasUpperRowFirst = target != nullptr || _frame != nullptr;
  Image image(target != nullptr ? target->Width() : _width, target != nullptr ? target->Height() : _height);
  Bind(target);
  glReadPixels(0, 0, image.Width(), image.Height(), GL_RGBA, GL_UNSIGNED_BYTE, image.Data());
  for (int y = 0; !hasUpperRowFirst && y < image.Height() / 2; ++y) {
    std::ranges::swap_ranges(image.Row(y), image.Row(image.Height() - 1 - y));
  }
  return image;
}

void Device::Show() {
  if (IsSeen()) _context->Show();
  if (_software) _software->EndFrame();
  FollowWindow();
}

void Device::FollowWindow() {
  if (Window() == nullptr) return;
  SDL_GL_GetDrawableSize(Window(), &_width, &_height);
  _width = std::max(_width, 1);
  _height = std::max(_height, 1);
}

}  // namespace kelpo
