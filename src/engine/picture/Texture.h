#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/picture/Image.h"

namespace kelpo {

// Where a device keeps a texture: somewhere on one of its sheets.
struct TexturePlace {
  std::uint32_t Store = 0;  // which device's; 0 for nowhere
  std::uint16_t Sheet = 0;
  int X = 0, Y = 0;  // its upper left corner, in pixels
};

// A picture to draw with. It needs no device until it is drawn, so that loading and the game's logic
// work without one, on any thread.
class Texture {
 public:
  explicit Texture(Image image);
  Texture(int width, int height);  // a target, for cameras to draw into
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  ~Texture();

  static const std::shared_ptr<const Texture>& White();

  int Width() const { return _width; }
  int Height() const { return _height; }
  bool IsOpaque() const { return _isOpaque; }

  // The pixels of a texture made from an image; null for a target (Device::Read has those).
  const Image* Pixels() const { return _image ? &*_image : nullptr; }

  // The same at half its size, for where it is drawn small; itself when it has no pixels or changes.
  const Texture& Half() const;

  // Replaces a part, away from the edges: the image's upper left corner goes to (x, y).
  void Paste(const Image& image, int x, int y);

 private:
  friend class TextureStore;

  int _width;
  int _height;
  bool _isOpaque = false;
  std::optional<Image> _image;
  bool _hasChanged = false;
  mutable std::unique_ptr<Texture> _half;
  mutable TexturePlace _place;
  mutable int _staleTop = 0, _staleBottom = 0;  // rows of which the device has older pixels
};

}  // namespace kelpo
