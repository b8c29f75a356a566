#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "app/ExternalClients.h"
#include "app/GameNotificationManager.h"
#include "app/GameViewController.h"
#include "app/ProductAnalyticSystem.h"
#include "app/TestLauncher.h"
#include "client/login/GameController.h"
#include "client/login/ServerDiscovery.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/device/Settings.h"
#include "engine/stage/Stage.h"
#include "foundation/PreciseDateTime.h"
#include "machine/Http.h"
#include "resources/ResourceManager.h"
#include "screens/ScreenServices.h"
#include "server/ServerThread.h"
#include "skeletons/RigSkeletonManager.h"
#include "sounds/SoundManager.h"
#include "ui/Localizer.h"
#include "ui/UIManager.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {

// The game's configuration: game.json in the program's bundle. What the player can change is in the settings.
struct GameConfig {
  String ServerDiscoveryUrl;  // empty: the game brings a server of its own
  String ResourcesUrl;        // empty: /resources/ on the same host
  String StoreId;             // of this game in the device's store
  String SupportEmail;        // where feedback goes
  Optional<ProductAnalyticsConfig> Analytics = ProductAnalyticsConfig();
  Optional<AttributionInstallerConfig> Attribution = AttributionInstallerConfig();

  RECORD(GameConfig, "App", ServerDiscoveryUrl, ResourcesUrl, StoreId, SupportEmail, Analytics, Attribution)
};

// The whole client. Each member uses only those above it, and is destroyed before them.
class Game {
 public:
  struct Options {
    std::filesystem::path Content;     // the folder that the build makes, with the program's bundle in it
    std::filesystem::path DataFolder;  // empty: the system's default
    std::string DiscoveryUrl;          // empty: as the configuration says
    std::shared_ptr<const IClock> Clock = std::make_shared<PreciseDateTime>();
    MakeTcpClient Connect = &TcpClient::Make;
  };
  Game(class Stage& stage, const Options& options);
  ~Game() { Screens.CloseAll(); }  // first, as some of them then send messages
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

  class Stage& Stage;
  ICoroutineManager& Routines = Stage.Routines();
  GameEventBus& Events = Stage.The<GameEventBus>();
  const std::shared_ptr<const IClock> Clock;
  class Machine Machine;
  const std::shared_ptr<void> FolderLock;  // only one game may use the folder
  FileSettings Settings;
  AssetLibrary Assets;  // at first only the program's own bundle
  const std::shared_ptr<Bundle> Program;
  const GameConfig Config;
  HttpClient Http;
  Localizer Texts;

  // External services, or their stand-ins.
  AnalyticsRecorder AnalyticsClient;
  AttributionRecorder AttributionClient;
  SocialRecorder SocialClient;
  CrashReportRecorder CrashReports;
  NoSignIn SignIn;
  NotificationRecorder DeviceNotifications;
  ProductAnalyticSystem Analytics;
  GameNotificationManager Notifications;

  const std::unique_ptr<ServerThread> Server;  // the game's own; null: another one is used
  const std::string DiscoveryUrl;
  ServerDiscovery Discovery;
  UIManager Screens;
  const Handle<class Preloader> Preloader;
  GameController Client;

  // What a restart creates again.
  struct Restartable {
    explicit Restartable(Game& game);

    ResourceManager Resources;
    RigSkeletonManager Skeletons;
    SoundManager Sounds;
    CompositeDisposable Loading;  // the launcher's requests
    ScreenServices ForScreens;
    GameViewController Router;
  };
  std::optional<Restartable> Loaded;
  TestLauncher Launcher;

  void AddServerTexts();  // once the server's base resources are loaded
  void ChooseServer(const List<ConfigHost>& hosts);
  void Reload(bool clearsCache);
};

}  // namespace kelpo
