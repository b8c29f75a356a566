#pragma once

#include "screens/ScreenServices.h"
#include "ui/Models.h"

namespace kelpo {

// Three videos to page through. Closing them for the first time on a device starts a battle. No screen uses
// this model.
class VideoTutorModel final : public ModelBase {
 public:
  explicit VideoTutorModel(const ScreenServices& services) : _services(services) {}

  static constexpr int VideosCount = 3;
  Reactive<int> CurrentVideo{this, "CurrentVideo"};  // from 1 on; 0 before the first, -1 after Stop

  void NextVideo() { CurrentVideo = CurrentVideo >= VideosCount ? 1 : CurrentVideo + 1; }
  void PreviousVideo() { CurrentVideo = CurrentVideo > 1 ? CurrentVideo - 1 : VideosCount; }
  void Stop() { CurrentVideo = -1; }
  void SaveAndClose() { Dispose(); }

 private:
  void OnDispose() override;

  const ScreenServices& _services;
};

}  // namespace kelpo
