#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "engine/picture/Texture.h"
#include "machine/Loading.h"
#include "machine/Worker.h"

namespace kelpo {

// The device's memory for textures. Changing the texture between two triangles costs far more than drawing
// them, so textures share large sheets, and a picture takes few draw calls. Only targets, and textures larger
// than such a sheet, get sheets of their own.
class TextureStore {
 public:
  TextureStore();
  ~TextureStore();
  TextureStore(const TextureStore&) = delete;
  TextureStore& operator=(const TextureStore&) = delete;

  // Where the texture is on the device; uploads it first if necessary.
  const TexturePlace& PlaceOf(const Texture& texture) {
    if (texture._place.Store != _id || texture._staleBottom != 0) Upload(texture);
    return texture._place;
  }
  std::uint32_t SheetId(int sheet) const { return _sheets[static_cast<std::size_t>(sheet)].Id; }

  // For textures that will soon be drawn: DecodeAhead decodes the file on another thread, and each call of
  // UploadNext uploads at most one. UploadNext returns false when none are left.
  void DecodeAhead(std::shared_ptr<const Texture> texture);
  bool UploadNext();

  // Creates an empty sheet in advance, unless two are waiting already. Without a graphics card this takes
  // longer than a frame, so call it while nobody is playing.
  void AddSpareSheet();

  // Returns true if this sheet is a texture that was drawn into.
  bool IsTarget(int sheet) const { return _sheets[static_cast<std::size_t>(sheet)].Framebuffer != 0; }

  // The framebuffer through which a target is drawn and read.
  std::uint32_t FramebufferOf(const Texture& target);

  // Grows with each upload, so whenever a texture may look different.
  int UploadCount() const { return _uploadCount; }

  static void FreeLater(const Texture& texture);  // frees the texture's place; thread-safe

 private:
  struct Spot {
    int X, Y, Width, Height;
  };
  struct Sheet {
    std::uint32_t Id = 0;  // 0: free to be used again
    std::uint32_t Framebuffer = 0;
    bool IsShared = false;
    std::vector<Spot> Used = {};  // taken places, if it is shared
  };

  struct Pending {
    std::shared_ptr<const class Texture> Texture;
    std::shared_ptr<Loading<Texture::Decoded>> Decoding;
  };

  void Upload(const Texture& texture, std::shared_ptr<const Image> pixels = nullptr);
  void UploadRows(const Texture& texture, const Image& image, int top, int bottom);
  TexturePlace FindPlace(const Texture& texture);
  static std::optional<Spot> FindSpot(const std::vector<Spot>& used, int width, int height);
  std::size_t MakeSheet(int width, int height, bool isShared);
  void FreePlaces();

  std::uint32_t _id;
  int _uploadCount = 0;
  std::vector<Sheet> _sheets;
  std::deque<Pending> _pending;
  Worker _worker;
};

}  // namespace kelpo
