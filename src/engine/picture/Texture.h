#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/picture/Image.h"

namespace kelpo {

// Where a device keeps a texture: somewhere on one of its sheets.
struct TexturePlace {
  std::uint32_t Store = 0;  // the TextureStore's id; 0: not uploaded
  std::uint16_t Sheet = 0;
  int X = 0, Y = 0;  // its upper left corner, in pixels
};

// A picture to draw with. It needs no device until it is drawn, so that loading and the game's logic
// work without one, on any thread.
class Texture {
 public:
  explicit Texture(Image image);
  // From a picture file, which is decoded each time its pixels are needed: usually once or never.
  Texture(std::vector<std::byte> file, std::string name);
  Texture(int width, int height);  // a target, for cameras to draw into
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  ~Texture();

  static const std::shared_ptr<const Texture>& White();

  int Width() const { return _width; }
  int Height() const { return _height; }
  bool IsOpaque() const { return _isOpaque; }  // for a picture file, only known after decoding
  bool IsTarget() const { return _image == nullptr && _file.empty(); }

  // Null for a target: use Device::Read. If the file can't be decoded, all pixels are transparent.
  std::shared_ptr<const Image> Pixels() const;

  // A decoded file. Decode is thread-safe.
  struct Decoded {
    std::shared_ptr<const Image> Pixels;
    std::unique_ptr<Texture> Half;  // null for large pictures, which are seldom drawn small
  };
  Decoded Decode() const;

  // The texture at half its size, for drawing it small. Returns this texture itself if it is a target, was
  // changed by Paste, or is very small.
  const Texture& Half() const;

  // Replaces a part of the pixels: the image's upper left corner goes to (x, y). The image must fit into the
  // texture, and the texture must have been made from an Image.
  void Paste(const Image& image, int x, int y);

 private:
  friend class TextureStore;

  std::shared_ptr<const Image> UseDecoded(Decoded decoded) const;

  int _width = 0;
  int _height = 0;
  mutable bool _isOpaque = false;
  std::shared_ptr<Image> _image;
  std::vector<std::byte> _file;
  std::string _name;
  bool _hasChanged = false;
  mutable std::unique_ptr<Texture> _half;
  mutable TexturePlace _place;
  mutable int _staleTop = 0, _staleBottom = 0;  // changed rows, to be uploaded again
};

}  // namespace kelpo
