#include "engine/picture/TextureStore.h"

#include <epoxy/gl.h>
#include <fmt/format.h>

#include <algorithm>
#include <mutex>
#include <stdexcept>

namespace kelpo {

namespace {

// The side of a shared sheet: room for 4 textures of 1024 pixels a side with their borders, or 16 of 512, or
// 64 of 256. More sheets are created as needed; creating a larger one would noticeably delay a frame.
constexpr int SharedSide = 2064;

// Textures can be destroyed on any thread, but their places are only freed on the main thread.
struct PlacesToFree {
  std::mutex Mutex;
  std::vector<TexturePlace> Places;
};
PlacesToFree& ThePlacesToFree() {
  static auto* const places = new PlacesToFree;  // never destroyed: textures may outlive all other statics
  return *places;
}

std::uint32_t MakeStorage(int width, int height) {
  std::uint32_t id = 0;
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D, id);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  if (glGetError() != GL_NO_ERROR) {
    glDeleteTextures(1, &id);
    throw std::runtime_error(
        fmt::format("Not enough graphics memory for a texture of {} x {} pixels.", width, height));
  }
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  }
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
    glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
  }
  return id;
}

}  // namespace

TextureStore::TextureStore() {
  static std::uint32_t count = 0;
  _id = ++count;
}

TextureStore::~TextureStore() {
  for (const Sheet& sheet : _sheets) {
    glDeleteFramebuffers(1, &sheet.Framebuffer);
    glDeleteTextures(1, &sheet.Id);
  }
}

void TextureStore::FreeLater(const Texture& texture) {
  if (texture._place.Store == 0) return;
  const std::scoped_lock lock(ThePlacesToFree().Mutex);
  ThePlacesToFree().Places.push_back(texture._place);
}

void TextureStore::FreePlaces() {
  const std::scoped_lock lock(ThePlacesToFree().Mutex);
  for (const TexturePlace& place : ThePlacesToFree().Places) {
    if (place.Store != _id) continue;
    Sheet& sheet = _sheets[place.Sheet];
    if (sheet.IsShared) {
      std::erase_if(sheet.Used,
                    [&place](const Spot& spot) { return spot.X == place.X - 1 && spot.Y == place.Y - 1; });
    } else {
      glDeleteFramebuffers(1, &sheet.Framebuffer);
      glDeleteTextures(1, &sheet.Id);
      sheet = {};
    }
  }
  ThePlacesToFree().Places.clear();
}

void TextureStore::DecodeAhead(std::shared_ptr<const Texture> texture) {
  if (texture->_place.Store == _id || texture->_file.empty()) return;
  _pending.push_back({texture, LoadOn<Texture::Decoded>(
                                   _worker, [texture](std::atomic<float>&) { return texture->Decode(); })});
}

bool TextureStore::UploadNext() {
  const auto next = std::ranges::find_if(_pending, [](const Pending& it) { return it.Decoding->IsDone(); });
  if (next == _pending.end()) return !_pending.empty();
  const Texture& texture = *next->Texture;
  if (texture._place.Store != _id) Upload(texture, texture.UseDecoded(next->Decoding->Result()));
  _pending.erase(next);
  return true;
}

void TextureStore::Upload(const Texture& texture, std::shared_ptr<const Image> pixels) {
  ++_uploadCount;
  int top = texture._staleTop;
  int bottom = texture._staleBottom;
  if (texture._place.Store != _id) {
    FreePlaces();
    texture._place = FindPlace(texture);
    top = 0;
    bottom = texture.Height();
  }
  if (pixels == nullptr) pixels = texture.Pixels();
  if (pixels != nullptr) UploadRows(texture, *pixels, top, bottom);
  texture._staleTop = texture._staleBottom = 0;
}

// On a shared sheet, a border repeats the outermost pixels, so that neighbours don't bleed in at the edges.
void TextureStore::UploadRows(const Texture& texture, const Image& image, int top, int bottom) {
  const TexturePlace& place = texture._place;
  glBindTexture(GL_TEXTURE_2D, SheetId(place.Sheet));
  glPixelStorei(GL_UNPACK_ROW_LENGTH, image.Width());
  const auto copy = [&](int x, int y, int width, int height) {
    const int fromX = std::clamp(x, 0, image.Width() - 1), fromY = std::clamp(y, 0, image.Height() - 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, place.X + x, place.Y + y, width, height, GL_RGBA, GL_UNSIGNED_BYTE,
                    &image.Row(fromY)[static_cast<std::size_t>(fromX)]);
  };
  const auto copyRows = [&](int y, int height) {
    copy(0, y, image.Width(), height);
    if (!_sheets[place.Sheet].IsShared) return;
    copy(-1, y, 1, height);
    copy(image.Width(), y, 1, height);
  };
  copyRows(top, bottom - top);
  if (_sheets[place.Sheet].IsShared && top == 0) copyRows(-1, 1);
  if (_sheets[place.Sheet].IsShared && bottom == image.Height()) copyRows(bottom, 1);
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

TexturePlace TextureStore::FindPlace(const Texture& texture) {
  const int width = texture.Width() + 2, height = texture.Height() + 2;
  const bool isAlone = texture.IsTarget() || width > SharedSide || height > SharedSide;
  for (std::size_t sheet = 0; !isAlone; ++sheet) {
    if (sheet == _sheets.size()) sheet = MakeSheet(SharedSide, SharedSide, true);
    if (!_sheets[sheet].IsShared) continue;
    std::vector<Spot>& used = _sheets[sheet].Used;
    const std::optional<Spot> spot = FindSpot(used, width, height);
    if (!spot) continue;
    used.push_back(*spot);
    return {_id, static_cast<std::uint16_t>(sheet), spot->X + 1, spot->Y + 1};
  }
  return {_id, static_cast<std::uint16_t>(MakeSheet(texture.Width(), texture.Height(), false)), 0, 0};
}

void TextureStore::AddSpareSheet() {
  FreePlaces();
  const auto isEmpty = [](const Sheet& sheet) { return sheet.IsShared && sheet.Used.empty(); };
  if (std::ranges::count_if(_sheets, isEmpty) < 2) MakeSheet(SharedSide, SharedSide, true);
}

// Returns the uppermost free spot next to a used one or in the corner; nullopt if the sheet is full.
std::optional<TextureStore::Spot> TextureStore::FindSpot(const std::vector<Spot>& used, int width,
                                                         int height) {
  std::optional<Spot> best;
  const auto consider = [&](int x, int y) {
    const bool fits = x + width <= SharedSide && y + height <= SharedSide;
    if (!fits || (best && best->Y <= y)) return;
    const auto overlaps = [&](const Spot& other) {
      return x < other.X + other.Width && other.X < x + width && y < other.Y + other.Height &&
             other.Y < y + height;
    };
    if (std::none_of(used.begin(), used.end(), overlaps)) best = {x, y, width, height};
  };
  consider(0, 0);
  for (const Spot& other : used) {
    consider(other.X + other.Width, other.Y);
    consider(other.X, other.Y + other.Height);
    consider(0, other.Y + other.Height);
  }
  return best;
}

std::size_t TextureStore::MakeSheet(int width, int height, bool isShared) {
  auto free = std::find_if(_sheets.begin(), _sheets.end(), [](const Sheet& sheet) { return sheet.Id == 0; });
  if (free == _sheets.end()) free = _sheets.insert(free, Sheet{});
  *free = {.Id = MakeStorage(width, height), .IsShared = isShared};
  return static_cast<std::size_t>(free - _sheets.begin());
}

std::uint32_t TextureStore::FramebufferOf(const Texture& target) {
  Sheet& sheet = _sheets[PlaceOf(target).Sheet];
  if (sheet.Framebuffer == 0) {
    glGenFramebuffers(1, &sheet.Framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, sheet.Framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, sheet.Id, 0);
  }
  return sheet.Framebuffer;
}

}  // namespace kelpo
