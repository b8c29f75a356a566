#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/picture/DrawList.h"
#include "engine/picture/TextureStore.h"

struct SDL_Window;

namespace kelpo {

class Context;
class SoftwareRendering;

// What a picture shows and where it goes.
struct Framing {
  Rect Area;                          // the part of the drawn world that fills the picture, y upwards
  std::optional<Color> Background{};  // nullopt: drawn over what is already there
  const Texture* Target = nullptr;    // null for the frame on the screen

  bool operator==(const Framing&) const = default;
};

// Facts about the graphics card for support requests.
struct GraphicsFacts {
  std::string Vendor;
  std::string Name;
  std::string Version;
  int MemorySize = 0;  // MB; 0: unknown
};

// Draws to a window, or into memory if there is none. Main thread only, and only one at a time.
class Device {
 public:
  // Opens a window if there is a display and `isHidden` is false.
  Device(const std::string& title, int width, int height, bool isHidden = false);
  ~Device();
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  static Device* Current() { return _current; }  // null while there is none

  int Width() const { return _width; }  // of the frame, in pixels
  int Height() const { return _height; }
  SDL_Window* Window() const;  // null when hidden
  bool IsSeen() const;         // false while the desktop hides the window, as when it's minimized
  void SetIcon(Image icon);    // for title and task bars; requires a window
  GraphicsFacts Facts() const;
  // Software rendering: there is no graphics card.
  bool IsDrawnByProcessor() const { return _software != nullptr; }

  TextureStore& Textures() { return _textures; }

  void Draw(const DrawList& list, const Framing& framing);

  // Returns the pixels of a target, or of the current frame for null. Call it before Show.
  Image Read(const Texture* target = nullptr);

  // Ends the frame: it appears in the window, and the next one begins.
  void Show();

 private:
  void Bind(const Texture* target);
  void Upload(const DrawList& list);
  void FollowWindow();

  static Device* _current;

  std::unique_ptr<Context> _context;
  TextureStore _textures;
  int _width;
  int _height;
  std::unique_ptr<Texture> _frame;  // when there is no window
  std::uint32_t _program = 0;
  std::uint32_t _vertexArray = 0;
  std::uint32_t _buffers[2]{};  // vertices, indices
  int _viewUniform = 0;
  std::unique_ptr<SoftwareRendering> _software;  // null with a graphics card
};

}  // namespace kelpo
