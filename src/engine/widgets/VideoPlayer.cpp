#include "engine/widgets/VideoPlayer.h"

namespace kelpo {

void VideoPlayer::Play() {
  if (!IsPrepared()) Prepare();
  _isPlaying = true;
}

void VideoPlayer::OnUpdate() {
  if (_state == State::Preparing) {
    _state = State::Ready;
    Prepared();
  } else if (_isPlaying && ReportsFrames) {
    FrameReady();
  }
}

void VideoPlayer::Draw(DrawList& list, const Affine& place, const class Color& color) {
  if (Still) DrawSprite(list, *Still(), place, Area(), color, Still->PartCovering(Area().Size()));
}

}  // namespace kelpo
