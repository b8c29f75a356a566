#pragma once

namespace kelpo {

class GameEventBus;
class ICoroutineManager;
class ILocalizer;
class IMachine;
class ISettings;
class ResourceManager;
class RoomController;
class UIManager;

// What every model and view model may use. All of it outlives the screens.
struct ScreenServices {
  ICoroutineManager& Routines;
  GameEventBus& Events;
  UIManager& Screens;
  const ILocalizer& Localizer;
  ResourceManager& Resources;
  RoomController& Rooms;
  ISettings& Settings;
  IMachine& Machine;
};

}  // namespace kelpo
