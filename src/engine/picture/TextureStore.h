#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "engine/machine/Loading.h"
#include "engine/machine/Worker.h"
#include "engine/picture/Texture.h"

namespace kelpo {

// The device's memory for textures. Changing the texture between two triangles costs far more than
// drawing them, so textures share large sheets, and a picture is drawn in few steps. Only targets, and
// what is larger than such a sheet, get sheets of their own.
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

  // For what will soon be drawn: other threads read its file. Then it is brought here, a picture with each
  // call of BringNext, until that returns false.
  void Expect(std::shared_ptr<const Texture> texture);
  bool BringNext();

  // Makes a sheet ahead, until two wait for the textures to come. Without a graphics card each takes a moment
  // in which the picture would stand still, so this is for when nobody plays.
  void MakeRoom();

  // The framebuffer through which a target is drawn and read.
  std::uint32_t FramebufferOf(const Texture& target);

  int UploadCount() const { return _uploadCount; }  // it grows when something in here looks otherwise

  static void Forget(const Texture& texture);  // from any thread

 private:
  struct Spot {
    int X, Y, Width, Height;
  };
  struct Sheet {
    std::uint32_t Id = 0;  // 0: free to be used again
    std::uint32_t Framebuffer = 0;
    bool IsShared = false;
    std::vector<Spot> Used = {};  // on a shared one
  };

  struct Expected {
    std::shared_ptr<const class Texture> Texture;
    std::shared_ptr<Loading<Texture::Unpacked>> Reading;
  };

  void Upload(const Texture& texture, std::shared_ptr<const Image> pixels = nullptr);
  void UploadRows(const Texture& texture, const Image& image, int top, int bottom);
  TexturePlace FindPlace(const Texture& texture);
  static std::optional<Spot> FindSpot(const std::vector<Spot>& used, int width, int height);
  std::size_t MakeSheet(int width, int height, bool isShared);
  void FreeForgotten();

  std::uint32_t _id;
  int _uploadCount = 0;
  std::vector<Sheet> _sheets;
  std::deque<Expected> _expected;
  Worker _worker;
};

}  // namespace kelpo
