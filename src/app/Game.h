#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "app/GameNotificationManager.h"
#include "app/GameViewController.h"
#include "app/OutsideClients.h"
#include "app/ProductAnalyticSystem.h"
#include "app/TestLauncher.h"
#include "client/login/GameController.h"
#include "client/login/ServerDiscovery.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/machine/Http.h"
#include "engine/machine/Settings.h"
#include "engine/stage/Stage.h"
#include "foundation/PreciseDateTime.h"
#include "resources/ResourceManager.h"
#include "screens/ScreenServices.h"
#include "server/ServerThread.h"
#include "skeletons/RigSkeletonManager.h"
#include "sounds/SoundManager.h"
#include "ui/Localizer.h"
#include "ui/UIManager.h"
#include "ui/widgets/Preloader.h"

namespace kelpo {

// How this game is set up. It stands in the program's bundle, as game.json; what a player may change stands
// in his settings.
struct GameConfig {
  String ServerDiscoveryUrl;  // empty: the game brings a server of its own
  String ResourcesUrl;        // empty: /resources/ on the same host
  String StoreId;             // of this game in the device's store
  String SupportEmail;        // where feedback goes
  Optional<ProductAnalyticsConfig> Analytics = ProductAnalyticsConfig();
  Optional<AttributionInstallerConfig> Attribution = AttributionInstallerConfig();

  RECORD(GameConfig, "App", ServerDiscoveryUrl, ResourcesUrl, StoreId, SupportEmail, Analytics, Attribution)
};

// All that the client consists of. What stands lower uses what stands above it, and ends before it.
class Game {
 public:
  struct Options {
    std::filesystem::path Content;     // the folder that the build makes, with the program's bundle in it
    std::filesystem::path DataFolder;  // empty: the one that the system gives us
    std::string DiscoveryUrl;          // empty: as the configuration says
    std::shared_ptr<const IClock> Clock = std::make_shared<PreciseDateTime>();
    MakeTcpClient Connect = &TcpClient::Make;
  };
  Game(class Stage& stage, const Options& options);
  ~Game() { Screens.CloseAll(); }  // first of all: some have something to tell the server
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

  class Stage& Stage;
  ICoroutineManager& Routines = Stage.Routines();
  GameEventBus& Events = Stage.The<GameEventBus>();
  const std::shared_ptr<const IClock> Clock;
  class Machine Machine;
  const std::shared_ptr<void> Reserved;  // the folder: the game runs once in it
  FileSettings Settings;
  AssetLibrary Assets;  // begins with the program's own bundle
  const std::shared_ptr<Bundle> Program;
  const GameConfig Config;
  HttpClient Http;
  Localizer Texts;

  // What lies outside, or would.
  AnalyticsRecorder AnalyticsClient;
  AttributionRecorder AttributionClient;
  SocialRecorder SocialClient;
  CrashReportRecorder CrashReports;
  NoSignIn SignIn;
  NotificationRecorder DeviceNotifications;
  ProductAnalyticSystem Analytics;
  GameNotificationManager Notifications;

  const std::unique_ptr<ServerThread> Server;  // our own, if no other is named
  const std::string DiscoveryUrl;
  ServerDiscovery Discovery;
  UIManager Screens;
  const Handle<class Preloader> Preloader;
  GameController Client;

  // What a restart makes anew.
  struct Restartable {
    explicit Restartable(Game& game);

    ResourceManager Resources;
    RigSkeletonManager Skeletons;
    SoundManager Sounds;
    CompositeDisposable Loading;  // of the launcher
    ScreenServices ForScreens;
    GameViewController Router;
  };
  std::optional<Restartable> Loaded;
  TestLauncher Launcher;

  void ChooseServer(const List<ConfigHost>& hosts);
  void Reload(bool clearsCache);
};

}  // namespace kelpo
