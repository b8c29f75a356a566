#pragma once

#include <memory>

#include "engine/picture/Sprite.h"
#include "engine/widgets/Graphic.h"

namespace kelpo {

// Shows a still picture instead of a video. It sends the same events as a video would, in the same order.
class VideoPlayer final : public Graphic {
 public:
  Field<std::shared_ptr<const Sprite>> Still{this, "Still"};
  ComponentEvent<> Prepared{this, "Prepared"};      // it is ready to play
  ComponentEvent<> FrameReady{this, "FrameReady"};  // for each visible frame, while ReportsFrames is set
  bool ReportsFrames = false;

  void Prepare() { _state = State::Preparing; }
  void Play();  // prepares it first, if need be
  void Stop() { _isPlaying = false; }
  bool IsPrepared() const { return _state == State::Ready; }
  bool IsPlaying() const { return _isPlaying; }

  void Draw(DrawList& list, const Affine& place, const class Color& color) override;

 private:
  enum class State { Idle, Preparing, Ready };

  void OnUpdate() override;
  void OnDisable() override { Stop(); }

  State _state = State::Idle;
  bool _isPlaying = false;
};

}  // namespace kelpo
