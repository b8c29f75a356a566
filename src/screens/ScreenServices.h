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

// Services for all models and view models. They must outlive the screens.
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

  // Sets a property of the player that the analytics service keeps, such as the number of battles.
  std::function<void(const std::string& name, int value)> SetSharedProperty = [](const auto&, int) {};

  // Mutes the sounds of game events (true), or turns them on again.
  std::function<void(bool)> MuteSounds = [](bool) {};
  std::function<bool()> AreSoundsMuted = [] { return false; };

  std::string SupportEmail = {};  // the address for players' feedback
};

}  // namespace kelpo
