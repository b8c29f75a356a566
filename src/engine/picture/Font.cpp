#include "engine/picture/Font.h"

#include <fmt/format.h>

#include <algorithm>
#include <climits>
#include <cmath>
#include <stdexcept>

#include "foundation/LogManager.h"
#include "machine/Files.h"

namespace kelpo {

namespace {

constexpr int MeasuringSize = 128;  // large enough that rounding to pixels doesn't matter
constexpr int PageSide = 512;
constexpr float MaxOutline = 0.5f;  // of the font size; with wider ones, a glyph might not fit on a page

// The size at which glyphs are rasterised: exact for small texts, rounded up for larger ones, which are then
// scaled down.
int DrawingSize(float pixels) {
  const int size = std::clamp(static_cast<int>(std::lround(pixels)), 6, 160);
  return size <= 32 ? size : (size + 7) / 8 * 8;
}

void StartLibrary() {
  static const bool isStarted = TTF_Init() == 0;  // never shut down: fonts may live until the program ends
  if (!isStarted) throw std::runtime_error(fmt::format("Fonts can't be used: {}.", TTF_GetError()));
}

struct Box {
  int Left = INT_MAX, Top = INT_MAX, Right = 0, Bottom = 0;
};

// The bounding box of all pixels that aren't fully transparent.
Box InkOf(const SDL_Surface& surface) {
  Box box;
  for (int y = 0; y < surface.h; ++y) {
    const auto* row = reinterpret_cast<const std::uint32_t*>(static_cast<const std::byte*>(surface.pixels) +
                                                             y * surface.pitch);
    for (int x = 0; x < surface.w; ++x) {
      if ((row[x] & surface.format->Amask) == 0) continue;
      box = {std::min(box.Left, x), std::min(box.Top, y), std::max(box.Right, x + 1), y + 1};
    }
  }
  return box;
}

// The ink in white with its alpha, and a transparent border for smooth edges.
Image PictureOf(const SDL_Surface& surface, const Box& ink) {
  Image image(ink.Right - ink.Left + 2, ink.Bottom - ink.Top + 2);
  for (int y = ink.Top; y < ink.Bottom; ++y) {
    const auto* row = reinterpret_cast<const std::uint32_t*>(static_cast<const std::byte*>(surface.pixels) +
                                                             y * surface.pitch);
    for (int x = ink.Left; x < ink.Right; ++x) {
      const auto alpha =
          static_cast<std::uint8_t>((row[x] & surface.format->Amask) >> surface.format->Ashift);
      image.At(x - ink.Left + 1, y - ink.Top + 1) = {alpha, alpha, alpha, alpha};
    }
  }
  return image;
}

}  // namespace

Font::Font(std::vector<std::byte> file, const std::string& name, Files others)
    : _file(std::move(file)), _face(nullptr, TTF_CloseFont), _others(std::move(others)) {
  StartLibrary();
  _face.reset(
      TTF_OpenFontRW(SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size())), 1, MeasuringSize));
  if (_face == nullptr) {
    throw std::runtime_error(fmt::format("The font \"{}\" can't be read: {}.", name, TTF_GetError()));
  }
  TTF_SetFontHinting(_face.get(), TTF_HINTING_LIGHT);
  _ascent = static_cast<float>(TTF_FontAscent(_face.get())) / MeasuringSize;
  _descent = static_cast<float>(-TTF_FontDescent(_face.get())) / MeasuringSize;
}

Font::~Font() = default;

std::shared_ptr<Font> Font::Load(const std::filesystem::path& path, Files others) {
  return std::make_shared<Font>(ReadBytes(path), path.string(), std::move(others));
}

const std::shared_ptr<Font>& Font::Default() {
  static const std::shared_ptr<Font> font =
      Load("/usr/share/fonts/truetype/comfortaa/Comfortaa-Bold.ttf",
           {"/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf",
            "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
            "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf"});
  return font;
}

Font& Font::FontOf(char32_t glyph) {
  if (_others.empty() || TTF_GlyphIsProvided32(_face.get(), glyph) != 0) return *this;
  try {
    if (_rest == nullptr) _rest = Load(_others.front(), Files(_others.begin() + 1, _others.end()));
    return _rest->FontOf(glyph);
  } catch (const std::exception& error) {
    Error(LogOf<Font>(), "A fallback font can't be loaded. Some characters will be missing.", error);
    _others.clear();
    return *this;
  }
}

float Font::Advance(char32_t glyph) {
  const auto [entry, isNew] = _advances.try_emplace(glyph, 0.0f);
  if (isNew) {
    Font& font = FontOf(glyph);
    int advance = 0;
    TTF_SetFontOutline(font._face.get(), 0);
    TTF_SetFontSize(font._face.get(), MeasuringSize);
    TTF_GlyphMetrics32(font._face.get(), glyph, nullptr, nullptr, nullptr, nullptr, &advance);
    entry->second = static_cast<float>(advance) / MeasuringSize;
  }
  return entry->second;
}

const GlyphPicture& Font::Picture(char32_t glyph, float pixels, float outline) {
  const int size = DrawingSize(pixels);
  const float outlinePixels = std::min(outline, MaxOutline) * static_cast<float>(size);
  const int width = outline > 0 ? std::max(1, static_cast<int>(std::lround(outlinePixels))) : 0;
  const auto [entry, isNew] = _pictures.try_emplace(Key{glyph, size, width});
  if (isNew) entry->second = FontOf(glyph).Draw(glyph, size, width);
  return entry->second;
}

GlyphPicture Font::Draw(char32_t glyph, int size, int outline) {
  int left = 0;
  int top = 0;
  TTF_SetFontOutline(_face.get(), 0);
  TTF_SetFontSize(_face.get(), size);
  TTF_GlyphMetrics32(_face.get(), glyph, &left, nullptr, nullptr, &top, nullptr);
  TTF_SetFontOutline(_face.get(), outline);

  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
      TTF_RenderGlyph32_Blended(_face.get(), glyph, {255, 255, 255, 255}), SDL_FreeSurface);
  if (surface == nullptr) return {};
  const Box ink = InkOf(*surface);
  if (ink.Right == 0) return {};

  const Image image = PictureOf(*surface, ink);
  GlyphPicture picture = AddToPage(image);
  const auto part = [size](int pixels) { return static_cast<float>(pixels) / static_cast<float>(size); };
  picture.Left = part(left - outline - 1);
  picture.Top = part(top + outline + 1);
  picture.Right = picture.Left + part(image.Width());
  picture.Bottom = picture.Top - part(image.Height());
  return picture;
}

GlyphPicture Font::AddToPage(const Image& image) {
  if (_x + image.Width() > PageSide) {
    _x = 0;
    _y += _rowHeight;
    _rowHeight = 0;
  }
  if (_pages.empty() || _y + image.Height() > PageSide) {
    _pages.push_back(std::make_unique<Texture>(Image(PageSide, PageSide)));
    _x = _y = _rowHeight = 0;
  }
  Texture& page = *_pages.back();
  page.Paste(image, _x, _y);

  const auto part = [](int pixels) { return static_cast<float>(pixels) / PageSide; };
  GlyphPicture picture{.Page = &page};
  picture.U0 = part(_x);
  picture.V0 = part(_y);
  picture.U1 = part(_x + image.Width());
  picture.V1 = part(_y + image.Height());
  _x += image.Width();
  _rowHeight = std::max(_rowHeight, image.Height());
  return picture;
}

}  // namespace kelpo
