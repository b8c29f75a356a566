#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/picture/Texture.h"

namespace kelpo {

// The device's memory for textures. Changing the texture between two triangles costs far more than
// drawing them, so nearly all textures share one large sheet, and a whole picture can be drawn in one
// go. Only canvases, and what that sheet has no room for, get sheets of their own.
class TextureStore {
 public:
  TextureStore();
  ~TextureStore();
  TextureStore(const TextureStore&) = delete;
  TextureStore& operator=(const TextureStore&) = delete;

  // Where the texture is; it is brought there first if need be.
  const TexturePlace& PlaceOf(const Texture& texture) {
    if (texture._place.Store != _id || texture._staleBottom != 0) Upload(texture);
    return texture._place;
  }
  std::uint32_t SheetId(int sheet) const { return _sheets[static_cast<std::size_t>(sheet)].Id; }

  // The framebuffer through which a canvas is drawn and read.
  std::uint32_t FramebufferOf(const Texture& canvas);

  static void Forget(const Texture& texture);  // from any thread

 private:
  struct Spot {
    int X, Y, Width, Height;
  };
  struct Sheet {
    std::uint32_t Id = 0;  // 0: free to be used again
    std::uint32_t Framebuffer = 0;
    int Width = 0, Height = 0;
  };

  void Upload(const Texture& texture);
  void UploadRows(const Texture& texture, int top, int bottom);
  TexturePlace FindPlace(int width, int height, bool isCanvas);
  std::optional<Spot> FindSpot(int width, int height) const;
  void GrowTo(int height);
  std::uint16_t MakeSheet(int width, int height);
  void FreeForgotten();

  std::uint32_t _id;
  int _maxHeight = 0;          // of the shared sheet
  std::vector<Sheet> _sheets;  // the first one is shared
  std::vector<Spot> _used;     // on that one
};

}  // namespace kelpo
