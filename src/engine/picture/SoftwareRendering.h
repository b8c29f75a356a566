#pragma once

#include <optional>
#include <vector>

#include "engine/picture/Device.h"

struct __GLsync;

namespace kelpo {

// What a device does only without a graphics card, where Mesa draws with the processor.
class SoftwareRendering {
 public:
  explicit SoftwareRendering(Device& device) : _device(device) {}

  // Call it before each list is drawn. As each pixel costs time, only the part that has changed since the
  // last frame is redrawn. Returns nullopt if everything must be.
  std::optional<Rect> ChangedPart(const DrawList& list, const Framing& framing);

  void EndScene();  // call it after each list, and before drawing with a target as the texture
  void EndFrame();  // call it after each frame has been shown

 private:
  // The last frame, kept for comparison if a single list made all of it.
  struct Shown {
    DrawList List;
    class Framing Framing;
    int Width = 0, Height = 0, UploadCount = 0;
  };

  Device& _device;
  std::optional<Shown> _shown;
  std::vector<__GLsync*> _fences;  // see EndScene
};

}  // namespace kelpo
