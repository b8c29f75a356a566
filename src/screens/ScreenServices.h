#pragma once

#include <functional>
#include <string>

namespace kelpo {

class GameEventBus;
class ICoroutineManager;
class ILocalizer;
class IMachine;
class ISettings;
class PingHandler;
class ResourceManager;
class RigSkeletonManager;
class RoomController;
class UIManager;

// What every model and view model may use. All of it outlives the screens.
struct ScreenServices {
  ICoroutineManager& Routines;
  GameEventBus& Events;
  UIManager& Screens;
  const ILocalizer& Localizer;
  ResourceManager& Resources;
  RigSkeletonManager& Skeletons;
  RoomController& Rooms;
  const PingHandler& Ping;
  ISettings& Settings;
  IMachine& Machine;

  // Tells the analytics what is true of the player from now on.
  std::function<void(const std::string& name, int value)> SetSharedProperty = [](const auto&, int) {};

  // Whether events may be heard.
  std::function<void(bool)> MuteSounds = [](bool) {};
  std::function<bool()> AreSoundsMuted = [] { return false; };

  std::string SupportEmail = {};  // where feedback goes
};

}  // namespace kelpo
