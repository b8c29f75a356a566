#include "engine/picture/TextureStore.h"

#include <epoxy/gl.h>
#include <fmt/format.h>

#include <algorithm>
#include <mutex>
#include <stdexcept>

namespace kelpo {

namespace {

// Room for 2 x 2 textures of 1024 pixels a side with their borders, or 4 x 4 of 512, or 8 x 8 of 256.
constexpr int PageSide = 2064;
constexpr int MaxPages = 256;

// Textures die on any thread, the device's memory is freed on its own.
struct Forgotten {
  std::mutex Mutex;
  std::vector<TexturePlace> Places;
};
Forgotten& TheForgotten() {
  static auto* const forgotten = new Forgotten;  // never destroyed: textures may die later than anything
  return *forgotten;
}

std::uint32_t MakeStorage(int width, int height, int layers) {
  std::uint32_t id = 0;
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D_ARRAY, id);
  glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, width, height, layers, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               nullptr);
  if (glGetError() == GL_OUT_OF_MEMORY) {
    throw std::runtime_error(
        fmt::format("No room for {} textures of {} x {} pixels.", layers, width, height));
  }
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D_ARRAY, side, GL_CLAMP_TO_EDGE);
  }
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
    glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
  }
  return id;
}

}  // namespace

TextureStore::TextureStore() {
  static std::uint32_t count = 0;
  _id = ++count;
  _arrays.push_back({0, 0, PageSide, PageSide, 0, {}});
}

TextureStore::~TextureStore() {
  for (const Array& array : _arrays) {
    glDeleteFramebuffers(1, &array.Framebuffer);
    glDeleteTextures(1, &array.Id);
  }
}

void TextureStore::Forget(const Texture& texture) {
  if (texture._place.Store == 0) return;
  const std::scoped_lock lock(TheForgotten().Mutex);
  TheForgotten().Places.push_back(texture._place);
}

void TextureStore::FreeForgotten() {
  const std::scoped_lock lock(TheForgotten().Mutex);
  for (const TexturePlace& place : TheForgotten().Places) {
    if (place.Store != _id) continue;
    Array& array = _arrays[place.Array];
    if (place.Array == 0) {
      std::erase_if(array.Used, [&place](const Spot& spot) {
        return spot.Layer == place.Layer && spot.X == place.X - 1 && spot.Y == place.Y - 1;
      });
    } else {
      glDeleteFramebuffers(1, &array.Framebuffer);
      glDeleteTextures(1, &array.Id);
      array = {};
    }
  }
  TheForgotten().Places.clear();
}

void TextureStore::Upload(const Texture& texture) {
  int top = texture._staleTop;
  int bottom = texture._staleBottom;
  if (texture._place.Store != _id) {
    FreeForgotten();
    texture._place = FindPlace(texture.Width(), texture.Height(), texture.Pixels() == nullptr);
    top = 0;
    bottom = texture.Height();
  }
  if (texture.Pixels() != nullptr) UploadRows(texture, top, bottom);
  texture._staleTop = texture._staleBottom = 0;
}

// On a page, a border repeats the outermost pixels, so that neighbours don't shine through at the edges.
void TextureStore::UploadRows(const Texture& texture, int top, int bottom) {
  const Image& image = *texture.Pixels();
  const TexturePlace& place = texture._place;
  const int border = place.Array == 0 ? 1 : 0;
  const int width = image.Width() + 2 * border;
  if (top == 0) top -= border;
  if (bottom == image.Height()) bottom += border;

  std::vector<Pixel> rows;
  rows.reserve(static_cast<std::size_t>(width) * (bottom - top));
  for (int y = top; y < bottom; ++y) {
    const std::span<const Pixel> row = image.Row(std::clamp(y, 0, image.Height() - 1));
    if (border != 0) rows.push_back(row.front());
    rows.insert(rows.end(), row.begin(), row.end());
    if (border != 0) rows.push_back(row.back());
  }
  glBindTexture(GL_TEXTURE_2D_ARRAY, _arrays[place.Array].Id);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.X - border, place.Y + top, place.Layer, width, bottom - top,
                  1, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
}

TexturePlace TextureStore::FindPlace(int width, int height, bool isCanvas) {
  TexturePlace place{.Store = _id};
  if (isCanvas || std::max(width, height) + 2 > PageSide) {
    place.Array = MakeArray(width, height);
  } else {
    const Spot spot = FindSpot(width + 2, height + 2);
    _arrays[0].Used.push_back(spot);
    place.Layer = static_cast<std::uint8_t>(spot.Layer);
    place.X = spot.X + 1;
    place.Y = spot.Y + 1;
  }
  const Array& array = _arrays[place.Array];
  place.Left = static_cast<float>(place.X) / static_cast<float>(array.Width);
  place.Top = static_cast<float>(place.Y) / static_cast<float>(array.Height);
  place.Width = static_cast<float>(width) / static_cast<float>(array.Width);
  place.Height = static_cast<float>(height) / static_cast<float>(array.Height);
  return place;
}

// The uppermost free spot that touches two others, or a page's edges.
TextureStore::Spot TextureStore::FindSpot(int width, int height) {
  const std::vector<Spot>& used = _arrays[0].Used;
  const auto isFree = [&](const Spot& spot) {
    return spot.X + width <= PageSide && spot.Y + height <= PageSide &&
           std::none_of(used.begin(), used.end(), [&spot](const Spot& other) {
             return other.Layer == spot.Layer && spot.X < other.X + other.Width &&
                    other.X < spot.X + spot.Width && spot.Y < other.Y + other.Height &&
                    other.Y < spot.Y + spot.Height;
           });
  };
  for (int layer = 0; layer < MaxPages; ++layer) {
    if (layer == _arrays[0].Layers) AddPages();
    Spot best{layer, 0, 0, width, height};
    if (isFree(best)) return best;
    best.Y = PageSide;
    for (const Spot& other : used) {
      if (other.Layer != layer) continue;
      for (const Spot& spot : {Spot{layer, other.X + other.Width, other.Y, width, height},
                               Spot{layer, other.X, other.Y + other.Height, width, height},
                               Spot{layer, 0, other.Y + other.Height, width, height}}) {
        if (spot.Y < best.Y && isFree(spot)) best = spot;
      }
    }
    if (best.Y < PageSide) return best;
  }
  throw std::runtime_error("The device has no room for another texture.");
}

std::uint16_t TextureStore::MakeArray(int width, int height) {
  auto free =
      std::find_if(_arrays.begin() + 1, _arrays.end(), [](const Array& array) { return array.Id == 0; });
  if (free == _arrays.end()) free = _arrays.insert(free, Array{});
  *free = {MakeStorage(width, height, 1), 0, width, height, 1, {}};
  return static_cast<std::uint16_t>(free - _arrays.begin());
}

// An array can't grow, so a larger one takes its pages over.
void TextureStore::AddPages() {
  Array& pages = _arrays[0];
  const int layers = std::max(1, pages.Layers * 2);
  const std::uint32_t id = MakeStorage(PageSide, PageSide, layers);
  std::uint32_t framebuffer = 0;
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
  for (int layer = 0; layer < pages.Layers; ++layer) {
    glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, pages.Id, 0, layer);
    glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, PageSide, PageSide);
  }
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteTextures(1, &pages.Id);
  pages.Id = id;
  pages.Layers = layers;
}

std::uint32_t TextureStore::FramebufferOf(const Texture& canvas) {
  Array& array = _arrays[PlaceOf(canvas).Array];
  if (array.Framebuffer == 0) {
    glGenFramebuffers(1, &array.Framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, array.Framebuffer);
    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, array.Id, 0, 0);
  }
  return array.Framebuffer;
}

}  // namespace kelpo
