#include "engine/picture/Image.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/FreeSdlDataAtThreadEnd.h"
#include "machine/Files.h"

namespace kelpo {

namespace {

struct Size {
  std::size_t Width, Height;
};

using Bytes = std::span<const std::byte>;
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

std::size_t BigEndian(Bytes bytes) {
  std::size_t number = 0;
  for (std::byte byte : bytes) number = number << 8 | static_cast<std::size_t>(byte);
  return number;
}

std::optional<Size> SizeOfPng(Bytes file) {
  constexpr std::uint64_t Signature = 0x89504E470D0A1A0A;
  if (file.size() < 24 || BigEndian(file.first(8)) != Signature) return {};
  return Size{BigEndian(file.subspan(16, 4)), BigEndian(file.subspan(20, 4))};
}

// A JPEG is a sequence of segments; the start-of-frame segment has the size.
std::optional<Size> SizeOfJpeg(Bytes file) {
  if (file.size() < 2 || BigEndian(file.first(2)) != 0xFFD8) return {};
  for (std::size_t at = 2; at + 9 <= file.size(); at += 2 + BigEndian(file.subspan(at + 2, 2))) {
    if (file[at] != std::byte{0xFF}) return {};
    const auto kind = static_cast<int>(file[at + 1]);
    const bool startsPicture = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (startsPicture) return Size{BigEndian(file.subspan(at + 7, 2)), BigEndian(file.subspan(at + 5, 2))};
  }
  return {};
}

std::runtime_error Unreadable(const std::string& name, const std::string& why) {
  return std::runtime_error(fmt::format("The picture \"{}\" can't be read: {}.", name, why));
}

std::uint8_t Premultiply(std::uint8_t color, std::uint8_t alpha) {
  return static_cast<std::uint8_t>((color * alpha + 127) / 255);
}

std::uint8_t Unpremultiply(std::uint8_t color, std::uint8_t alpha) {
  return static_cast<std::uint8_t>(std::min(255, (color * 255 + alpha / 2) / alpha));
}

}  // namespace

Image::Image(int width, int height, Pixel fill) : _width(width), _height(height) {
  if (width < 1 || height < 1 || width > MaxSide || height > MaxSide) {
    throw std::runtime_error(fmt::format("A picture can't be {} x {} pixels.", width, height));
  }
  _pixels.assign(static_cast<std::size_t>(width) * height, fill);
}

std::pair<int, int> Image::SizeOf(Bytes file, const std::string& name) {
  std::optional<Size> size = SizeOfPng(file);
  if (!size) size = SizeOfJpeg(file);
  if (!size) throw Unreadable(name, "it is neither PNG nor JPEG");
  if (std::min(size->Width, size->Height) < 1 || std::max(size->Width, size->Height) > MaxSide) {
    throw Unreadable(name, fmt::format("it claims {} x {} pixels", size->Width, size->Height));
  }
  return {static_cast<int>(size->Width), static_cast<int>(size->Height)};
}

Image Image::Decode(Bytes file, const std::string& name) {
  SizeOf(file, name);
  FreeSdlDataAtThreadEnd();
  // Initialised here, once: several threads decode pictures, and the library's own initialisation on first
  // use isn't thread-safe.
  static const int isReady = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
  if (isReady == 0) throw Unreadable(name, IMG_GetError());

  const Surface decoded(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1),
                        SDL_FreeSurface);
  if (decoded == nullptr) throw Unreadable(name, IMG_GetError());

  // Converts straight into the image: another copy would take as long as decoding the file.
  Image image(decoded->w, decoded->h);
  const Surface pixels(SDL_CreateRGBSurfaceWithFormatFrom(image.Data(), decoded->w, decoded->h, 32,
                                                          decoded->w * 4, SDL_PIXELFORMAT_RGBA32),
                       SDL_FreeSurface);
  SDL_SetSurfaceBlendMode(decoded.get(), SDL_BLENDMODE_NONE);
  if (pixels == nullptr || SDL_BlitSurface(decoded.get(), nullptr, pixels.get(), nullptr) != 0)
    throw Unreadable(name, SDL_GetError());
  for (Pixel& p : image._pixels) {
    p = {Premultiply(p.Red, p.Alpha), Premultiply(p.Green, p.Alpha), Premultiply(p.Blue, p.Alpha), p.Alpha};
  }
  return image;
}

Image Image::Load(const std::filesystem::path& path) { return Decode(ReadBytes(path), path.string()); }

std::vector<std::byte> Image::EncodePng() const {
  std::vector<Pixel> plain = _pixels;
  for (Pixel& p : plain) {
    if (p.Alpha != 0)
      p = {Unpremultiply(p.Red, p.Alpha), Unpremultiply(p.Green, p.Alpha), Unpremultiply(p.Blue, p.Alpha),
           p.Alpha};
  }
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(plain.data(), _width, _height, 32, _width * 4,
                                                           SDL_PIXELFORMAT_RGBA32),
                        SDL_FreeSurface);

  std::vector<std::byte> file(plain.size() * sizeof(Pixel) * 2 + 4096);  // PNG never needs that much
  SDL_RWops* writer = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
  const bool isWritten = IMG_SavePNG_RW(surface.get(), writer, 0) == 0;
  file.resize(static_cast<std::size_t>(SDL_RWtell(writer)));
  SDL_RWclose(writer);
  if (!isWritten) throw std::runtime_error(fmt::format("The picture can't be written: {}.", IMG_GetError()));
  return file;
}

void Image::Save(const std::filesystem::path& path) const { WriteFile(path, EncodePng()); }

bool Image::IsOpaque() const {
  return std::all_of(_pixels.begin(), _pixels.end(), [](Pixel pixel) { return pixel.Alpha == 255; });
}

Image Image::Half() const {
  Image half((_width + 1) / 2, (_height + 1) / 2);
  for (int y = 0; y < half._height; ++y) {
    const auto upper = Row(2 * y), lower = Row(std::min(2 * y + 1, _height - 1));
    for (int x = 0; x < half._width; ++x) {
      const Pixel &a = upper[2 * x], &b = upper[std::min(2 * x + 1, _width - 1)];
      const Pixel &c = lower[2 * x], &d = lower[std::min(2 * x + 1, _width - 1)];
      const auto mean = [&](std::uint8_t Pixel::* part) {
        return static_cast<std::uint8_t>((a.*part + b.*part + c.*part + d.*part + 2) / 4);
      };
      half.At(x, y) = {mean(&Pixel::Red), mean(&Pixel::Green), mean(&Pixel::Blue), mean(&Pixel::Alpha)};
    }
  }
  return half;
}

void Image::Paste(const Image& other, int x, int y) {
  const int left = std::max(0, -x);
  const int right = std::min(other._width, _width - x);
  if (left >= right) return;
  for (int row = std::max(0, -y); row < std::min(other._height, _height - y); ++row) {
    std::copy_n(&other.At(left, row), right - left, &At(x + left, y + row));
  }
}

}  // namespace kelpo
