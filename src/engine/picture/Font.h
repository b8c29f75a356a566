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

// A glyph as pixels on a texture. The numbers are in parts of the font's size, y upwards from the
// line that letters stand on.
struct GlyphPicture {
  const Texture* Page = nullptr;  // null for a glyph that shows nothing
  float Left = 0, Bottom = 0, Right = 0, Top = 0;
  float U0 = 0, V0 = 0, U1 = 0, V1 = 0;
};

// A typeface, at every size. A glyph is drawn once for each size at which it is seen, and kept. For the
// main thread.
class Font {
 public:
  using Files = std::vector<std::filesystem::path>;

  // The name is for the error's text. What this font lacks is taken from the others, each of which is loaded
  // when those before it lack something.
  Font(std::vector<std::byte> file, const std::string& name, Files others = {});
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  static std::shared_ptr<Font> Load(const std::filesystem::path& path, Files others = {});

  // The one of everything that names none: a rounded bold face, backed by those that know many scripts.
  static const std::shared_ptr<Font>& Default();

  std::span<const std::byte> File() const { return _file; }

  // All in parts of the font's size, and the same at every size: a text doesn't stir when it grows.
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }  // below the line; positive
  float Advance(char32_t glyph);

  // The glyph for a text that is `pixels` high on the screen; grown by an outline, if there is one.
  const GlyphPicture& Picture(char32_t glyph, float pixels, float outline = 0);

 private:
  using Key = std::tuple<char32_t, int, int>;  // glyph, size and outline in pixels

  Font& FontOf(char32_t glyph);
  GlyphPicture Draw(char32_t glyph, int size, int outline);
  GlyphPicture Keep(const Image& image);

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
