#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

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
  // A picture's file, read each time when its pixels are needed: as a rule that is once, and for much of what
  // is loaded never.
  Texture(std::vector<std::byte> file, std::string name);
  Texture(int width, int height);  // a target, for cameras to draw into
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  ~Texture();

  static const std::shared_ptr<const Texture>& White();

  int Width() const { return _width; }
  int Height() const { return _height; }
  bool IsOpaque() const { return _isOpaque; }  // known once a device has it
  bool IsTarget() const { return _image == nullptr && _file.empty(); }

  // Null for a target (Device::Read has those). What can't be read has none that are seen.
  std::shared_ptr<const Image> Pixels() const;

  // What is read of a file, from any thread.
  struct Unpacked {
    std::shared_ptr<const Image> Pixels;
    std::unique_ptr<Texture> Half;  // null where it is seldom wanted
  };
  Unpacked Unpack() const;

  // The same at half its size, for where it is drawn small; itself when it has no pixels or changes.
  const Texture& Half() const;

  // Replaces a part, away from the edges: the image's upper left corner goes to (x, y).
  void Paste(const Image& image, int x, int y);

 private:
  friend class TextureStore;

  std::shared_ptr<const Image> Take(Unpacked unpacked) const;

  int _width = 0;
  int _height = 0;
  mutable bool _isOpaque = false;
  std::shared_ptr<Image> _image;
  std::vector<std::byte> _file;
  std::string _name;
  bool _hasChanged = false;
  mutable std::unique_ptr<Texture> _half;
  mutable TexturePlace _place;
  mutable int _staleTop = 0, _staleBottom = 0;  // rows of which the device has older pixels
};

}  // namespace kelpo
