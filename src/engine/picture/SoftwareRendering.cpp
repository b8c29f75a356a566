#include "engine/picture/SoftwareRendering.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace kelpo {

std::optional<Rect> SoftwareRendering::ChangedPart(const DrawList& list, const Framing& framing) {
  const int width = _device.Width(), height = _device.Height();
  const int uploadCount = _device.Textures().UploadCount();
  const bool isWhole = framing.Target == nullptr && framing.Background;
  std::optional<Rect> part;
  if (isWhole && _shown && _shown->Framing == framing && _shown->Width == width && _shown->Height == height &&
      _shown->UploadCount == uploadCount) {
    part = list.DifferenceFrom(_shown->List);
    if (part) part = part->Expand(framing.Area.Size() / static_cast<float>(height));
  }
  if (isWhole) {
    _shown = {list, framing, width, height, uploadCount};
  } else {
    _shown.reset();
  }
  return part;
}

// Mesa draws scene by scene, in threads of its own. When such a thread is done with a scene, it signals the
// scene's fence and then unlocks it. If the thread is interrupted between the two, Mesa may free the fence
// too early: the late unlocking then damages other memory, and the game crashes. So the game ends each scene
// itself, and keeps its fence until a later one is signalled. Mesa would end a scene when the target changes,
// before it shows a picture that was just drawn, and when a texture of the scene changes. The last never
// happens, as no scene goes on after Device::Draw.
void SoftwareRendering::EndScene() { _fences.push_back(glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0)); }

void SoftwareRendering::EndFrame() {
  if (_fences.empty()) return;
  glFinish();  // now the last one is signalled, so all others are unlocked
  const auto last = _fences.end() - 1;
  std::for_each(_fences.begin(), last, glDeleteSync);
  _fences.erase(_fences.begin(), last);
}

}  // namespace kelpo
