#include "engine/picture/Texture.h"

#include <algorithm>

#include "engine/picture/TextureStore.h"

namespace kelpo {

Texture::Texture(Image image)
    : _width(image.Width()), _height(image.Height()), _isOpaque(image.IsOpaque()), _image(std::move(image)) {}

Texture::Texture(int width, int height) : _width(width), _height(height) {}

Texture::~Texture() { TextureStore::Forget(*this); }

const std::shared_ptr<const Texture>& Texture::White() {
  static const std::shared_ptr<const Texture> white =
      std::make_shared<Texture>(Image(4, 4, {255, 255, 255, 255}));
  return white;
}

const Texture& Texture::Half() const {
  constexpr int Least = 16;
  if (!_image || _hasChanged || std::min(_width, _height) < Least) return *this;
  if (_half == nullptr) _half = std::make_unique<Texture>(_image->Half());
  return *_half;
}

void Texture::Paste(const Image& image, int x, int y) {
  _image.value().Paste(image, x, y);
  _hasChanged = true;
  _isOpaque = _isOpaque && image.IsOpaque();
  if (_staleTop == _staleBottom) _staleTop = _staleBottom = y;
  _staleTop = std::min(_staleTop, y);
  _staleBottom = std::max(_staleBottom, y + image.Height());
}

}  // namespace kelpo
