#pragma once

#include <SDL_ttf.h>

#include <cstddef>
#include <filesystem>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <tuple>
#include <vector>

#include "engine/picture/Texture.h"

namespace kelpo {

// A rasterised glyph on a texture. Its box is in multiples of the font size, y upwards from the baseline.
struct GlyphPicture {
  const Texture* Page = nullptr;  // null for a glyph that shows nothing
  float Left = 0, Bottom = 0, Right = 0, Top = 0;
  float U0 = 0, V0 = 0, U1 = 0, V1 = 0;
};

// A typeface at all sizes. Each glyph is rasterised once per size and cached. Main thread only.
class Font {
 public:
  using Files = std::vector<std::filesystem::path>;

  // `name` appears in error messages. `others` are fallback fonts for missing glyphs; each is loaded when
  // it's first needed.
  Font(std::vector<std::byte> file, const std::string& name, Files others = {});
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  static std::shared_ptr<Font> Load(const std::filesystem::path& path, Files others = {});

  // The font of texts that don't name one: a rounded bold face, with fallbacks for many scripts.
  static const std::shared_ptr<Font>& Default();

  std::span<const std::byte> File() const { return _file; }

  // Metrics in multiples of the font size. They are the same at every size, so a text keeps its proportions
  // while it is scaled.
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }  // below the baseline; positive
  float Advance(char32_t glyph);

  // The glyph for a text that is `pixels` high on the screen. `outline` (in multiples of the font size, at
  // most half of it) makes it thicker.
  const GlyphPicture& Picture(char32_t glyph, float pixels, float outline = 0);

 private:
  using Key = std::tuple<char32_t, int, int>;  // glyph, size and outline in pixels

  Font& FontOf(char32_t glyph);
  GlyphPicture Draw(char32_t glyph, int size, int outline);
  GlyphPicture AddToPage(const Image& image);

  std::vector<std::byte> _file;
  std::unique_ptr<TTF_Font, void (*)(TTF_Font*)> _face;
  Files _others;
  std::shared_ptr<Font> _rest;  // the first of the others, once it's loaded
  float _ascent = 0;
  float _descent = 0;
  std::map<char32_t, float> _advances;
  std::map<Key, GlyphPicture> _pictures;

  // Pages are filled row by row.
  std::vector<std::unique_ptr<Texture>> _pages;
  int _x = 0, _y = 0, _rowHeight = 0;
};

}  // namespace kelpo
