#include "engine/picture/Texture.h"

#include <algorithm>
#include <tuple>

#include "engine/picture/TextureStore.h"
#include "foundation/LogManager.h"

namespace kelpo {

Texture::Texture(Image image)
    : _width(image.Width()),
      _height(image.Height()),
      _isOpaque(image.IsOpaque()),
      _image(std::make_shared<Image>(std::move(image))) {}

Texture::Texture(std::vector<std::byte> file, std::string name)
    : _file(std::move(file)), _name(std::move(name)) {
  std::tie(_width, _height) = Image::SizeOf(_file, _name);
}

Texture::Texture(int width, int height) : _width(width), _height(height) {}

Texture::~Texture() { TextureStore::FreeLater(*this); }

const std::shared_ptr<const Texture>& Texture::White() {
  static const std::shared_ptr<const Texture> white =
      std::make_shared<Texture>(Image(4, 4, {255, 255, 255, 255}));
  return white;
}

std::shared_ptr<const Image> Texture::Pixels() const { return _file.empty() ? _image : UseDecoded(Decode()); }

Texture::Decoded Texture::Decode() const {
  try {
    auto image = std::make_shared<const Image>(Image::Decode(_file, _name));
    // Most textures are drawn at both sizes, and decoding the file twice would noticeably delay a frame.
    constexpr int Large = 4'000'000;  // pixels: a background, which is seldom drawn small
    return {image, _width * _height < Large ? std::make_unique<Texture>(image->Half()) : nullptr};
  } catch (const std::exception& error) {
    Error(LogOf<Texture>(), "A picture can't be decoded.", error);
    return {std::make_shared<const Image>(_width, _height), nullptr};
  }
}

std::shared_ptr<const Image> Texture::UseDecoded(Decoded decoded) const {
  _isOpaque = decoded.Pixels->IsOpaque();
  if (_half == nullptr) _half = std::move(decoded.Half);
  return decoded.Pixels;
}

const Texture& Texture::Half() const {
  constexpr int Least = 16;
  if (IsTarget() || _hasChanged || std::min(_width, _height) < Least) return *this;
  if (_half == nullptr) {
    const std::shared_ptr<const Image> pixels = Pixels();  // this may have set _half
    if (_half == nullptr) _half = std::make_unique<Texture>(pixels->Half());
  }
  return *_half;
}

void Texture::Paste(const Image& image, int x, int y) {
  _image->Paste(image, x, y);
  _hasChanged = true;
  _isOpaque = _isOpaque && image.IsOpaque();
  if (_staleTop == _staleBottom) _staleTop = _staleBottom = y;
  _staleTop = std::min(_staleTop, y);
  _staleBottom = std::max(_staleBottom, y + image.Height());
}

}  // namespace kelpo
