#pragma once

#include "engine/stage/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/VideoPlayer.h"

namespace kelpo {

// The loading screen: a video with a progress bar. As the real progress often comes in jumps, the bar also
// moves by itself, quickly at first and then step by step. It never goes back. While it is shown, it also
// prepares the graphics card for more pictures, as nobody plays then.
//
// What is in a CanvasGroup fades in after a second. Menus and most matches are loaded by then, and it would
// only flash.
class Preloader final : public Component {
 public:
  Field<Handle<RectTransform>> Filler{this, "Filler"};  // its width shows the progress
  Field<Handle<Label>> Text{this, "Text"};
  Field<Handle<VideoPlayer>> Video{this, "Video"};
  Field<Handle<SceneObject>> StaticView{this, "StaticView"};  // seen until the video has a picture
  Field<Handle<SceneObject>> ProgressHolder{this, "ProgressHolder"};

  Field<float> FakeBaseProgress{this, "FakeBaseProgress", 0.53f};
  Field<float> FakeBaseProgressTime{this, "FakeBaseProgressTime", 3};  // seconds
  Field<float> FakeStepProgress{this, "FakeStepProgress", 0.05f};
  Field<float> FakeStepProgressTime{this, "FakeStepProgressTime", 1};
  Field<float> FakeMaxProgress{this, "FakeMaxProgress", 0.83f};

  // Shows the whole screen and resets the progress.
  void Enable();
  void Disable() { Owner().SetActive(false); }

  void SetProgressView(bool isShown);
  void SetProgress(float newProgress);  // from 0 to 1; a smaller one than before changes nothing

 private:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void ResetProgress();
  void Show(float progress);

  std::uint64_t _fading = 0;
  float _currentProgress = 0;
  float _timer = 0;
  bool _isFaking = false;
};

}  // namespace kelpo
