#include "ui/widgets/Preloader.h"

#include <algorithm>

#include "engine/motion/Motions.h"
#include "engine/picture/Device.h"
#include "engine/stage/Clock.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/CanvasGroup.h"
#include "foundation/TextFormat.h"

namespace kelpo {

void Preloader::Enable() {
  Owner().SetActive(true);
  ResetProgress();
  SetProgressView(true);
}

void Preloader::OnWake() {
  if (!Video()) return;
  Video->FrameReady.Listen(this, [this] {
    Video->ReportsFrames = false;
    if (StaticView()) StaticView->SetActive(false);
  });
}

void Preloader::OnEnable() {
  if (auto* group = Owner().GetBelow<CanvasGroup>(true)) {
    group->Alpha = 0;
    _fading = Owner().Stage().The<Motions>().Run(*this, {FadeTo(*group, 0, 1), FadeTo(*group, 1, 0.2f)});
  }
  if (StaticView()) StaticView->SetActive(true);
  if (!Video()) return;
  Video->ReportsFrames = true;
  Video->Play();
}

void Preloader::OnDisable() {
  Owner().Stage().The<Motions>().Stop(_fading);
  SetProgressView(false);
}

void Preloader::SetProgressView(bool isShown) {
  if (!ProgressHolder()) return;
  if (isShown && !_isFaking) ResetProgress();
  _isFaking = isShown;
  ProgressHolder->SetActive(isShown);
}

void Preloader::ResetProgress() {
  _timer = 0;
  Show(0);
}

void Preloader::SetProgress(float newProgress) {
  if (newProgress > _currentProgress) Show(std::min(newProgress, 1.0f));
}

void Preloader::Show(float progress) {
  _currentProgress = progress;
  if (Filler()) Filler->AnchorMax = Vector2{progress, Filler->AnchorMax->y};
  if (Text()) Text->Text = FormatNumber(progress, "P0");
}

void Preloader::OnUpdate() {
  // This may take longer than a frame, so it's done while nobody plays.
  if (Device* screen = Device::Current()) screen->Textures().AddSpareSheet();
  if (!_isFaking) return;
  _timer += Time().Delta;
  const float steps = (_timer - FakeBaseProgressTime) / FakeStepProgressTime;
  const float fake = steps < 0 ? FakeBaseProgress * _timer / FakeBaseProgressTime
                               : FakeBaseProgress + FakeStepProgress * steps;
  SetProgress(std::min(fake, FakeMaxProgress()));
}

}  // namespace kelpo
