#pragma once

#include <cstdint>
#include <vector>

#include "engine/picture/Texture.h"

namespace kelpo {

// The device's memory for textures. Changing the texture between two triangles costs far more than
// drawing them, so nearly all textures share one array of large pages, and a whole picture can be drawn
// in one go. Only canvases and what is larger than a page stand alone.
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
  std::uint32_t ArrayId(int array) const { return _arrays[static_cast<std::size_t>(array)].Id; }

  // The framebuffer through which a canvas is drawn and read.
  std::uint32_t FramebufferOf(const Texture& canvas);

  static void Forget(const Texture& texture);  // from any thread

 private:
  struct Spot {
    int Layer, X, Y, Width, Height;
  };
  struct Array {
    std::uint32_t Id = 0;  // 0: free to be used again
    std::uint32_t Framebuffer = 0;
    int Width = 0, Height = 0, Layers = 0;
    std::vector<Spot> Used;
  };

  void Upload(const Texture& texture);
  void UploadRows(const Texture& texture, int top, int bottom);
  TexturePlace FindPlace(int width, int height, bool isCanvas);
  Spot FindSpot(int width, int height);
  std::uint16_t MakeArray(int width, int height);
  void AddPages();
  void FreeForgotten();

  std::uint32_t _id;
  std::vector<Array> _arrays;  // the first one holds the pages
};

}  // namespace kelpo
