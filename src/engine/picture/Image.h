#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace kelpo {

// One point of a picture, its colours already multiplied by its alpha: that makes blending, filtering
// and copying plain sums.
struct Pixel {
  std::uint8_t Red = 0, Green = 0, Blue = 0, Alpha = 0;

  friend bool operator==(const Pixel&, const Pixel&) = default;
};

// A picture in memory, its top row first.
class Image {
 public:
  static constexpr int MaxSide = 8192;

  Image(int width, int height, Pixel fill = {});

  // Reads a PNG or JPEG file; `name` appears in error messages. The size in the file's header is checked
  // before memory is allocated.
  static Image Decode(std::span<const std::byte> file, const std::string& name);
  static Image Load(const std::filesystem::path& path);
  // Width and height from the file's header.
  static std::pair<int, int> SizeOf(std::span<const std::byte> file, const std::string& name);

  std::vector<std::byte> EncodePng() const;
  void Save(const std::filesystem::path& path) const;  // as a PNG

  int Width() const { return _width; }
  int Height() const { return _height; }
  const Pixel& At(int x, int y) const { return _pixels[Index(x, y)]; }
  Pixel& At(int x, int y) { return _pixels[Index(x, y)]; }
  std::span<const Pixel> Row(int y) const {
    return {&_pixels[Index(0, y)], static_cast<std::size_t>(_width)};
  }
  std::span<Pixel> Row(int y) { return {&_pixels[Index(0, y)], static_cast<std::size_t>(_width)}; }
  Pixel* Data() { return _pixels.data(); }

  bool IsOpaque() const;

  // Half as wide and half as high.
  Image Half() const;

  // Copies the other picture so that its upper left corner stands at (x, y); what doesn't fit is cut.
  void Paste(const Image& other, int x, int y);

 private:
  std::size_t Index(int x, int y) const { return static_cast<std::size_t>(y) * _width + x; }

  int _width;
  int _height;
  std::vector<Pixel> _pixels;
};

}  // namespace kelpo
