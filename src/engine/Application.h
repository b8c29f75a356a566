#pragma once

#include <chrono>
#include <string>

#include "engine/input/WindowEvents.h"
#include "engine/picture/Device.h"
#include "engine/stage/Stage.h"

namespace kelpo {

// A window with a stage that runs until the player quits. Without a display, or hidden, it does the same and
// draws into memory.
class Application {
 public:
  explicit Application(const std::string& title, int width = 1280, int height = 720, bool isHidden = false)
      : _screen(title, width, height, isHidden) {}

  Stage& TheStage() { return _stage; }
  Device& Screen() { return _screen; }

  // Starts in full screen if the player left the program so. The settings must outlive the last frame.
  void RememberFullScreen(ISettings& settings) { _events.RememberFullScreen(settings, _screen.Window()); }

  // Runs frames at the screen's refresh rate until the player quits or Quit is called.
  void Run();
  void Quit() { _hasQuit = true; }

  // Runs one frame of the given length.
  void RunFrame(TimeSpan elapsed);

 private:
  TimeSpan ShortestFrame() const;
  void ProcessEvents();
  void UpdateTextInput();
  void UpdateMouseGrab();

  Device _screen;
  Stage _stage;
  WindowEvents _events{_stage};
  std::chrono::steady_clock::time_point _lastEvent;
  bool _hasQuit = false;
};

}  // namespace kelpo
