#include "app/Game.h"

#include <nlohmann/json.hpp>

#include "client/ClientGameEvents.h"
#include "debugging/DebugToolsManager.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/ConfigurationOfServer.h"
#include "definitions/DefinitionsDto.h"
#include "definitions/DefinitionsFolder.h"
#include "definitions/DefinitionsProtoFormatter.h"
#include "engine/assets/EngineAssets.h"
#include "engine/assets/TextAsset.h"
#include "engine/picture/Device.h"
#include "engine/picture/Sprite.h"
#include "engine/picture/SpriteAtlas.h"
#include "engine/stage/ObjectTemplate.h"
#include "machine/Files.h"
#include "machine/LockFile.h"
#include "machine/ReadJson.h"
#include "presentation/GameView.h"
#include "protocol/Json.h"
#include "scenarios/ScenarioTypes.h"
#include "screens/Screens.h"
#include "screens/account/ServerSelectorScreen.h"

namespace kelpo {
namespace {

template <typename T>
T Read(Bundle& program, const char* name) {
  return FromJson<T>(program.Load<TextAsset>(name)->Text);
}

// Registers types and reads the configuration; comes before everything else.
std::shared_ptr<Bundle> OpenProgram(AssetLibrary& assets, const std::filesystem::path& content) {
  RegisterScenarioTypes();
  RegisterClientGameEvents();
  RegisterScreenComponents();
  RegisterViews();
  auto program = assets.Open(ReadBytes(content / "program.bundle"), "program");
  GlobalConfiguration::SetClient(Read<ClientConfig>(*program, "EmbeddedServerConfig"));
  GlobalConfiguration::GameVersion = Read<GameVersion>(*program, "version");
  BaseDataFacade::InitLocaleStrings(nlohmann::json::parse(program->Load<TextAsset>("LocaleStrings")->Text));
  return program;
}

// Also sets the definitions, which are global: the client in this process finds them already set.
std::unique_ptr<ServerThread> StartServer(const std::filesystem::path& content,
                                          const std::filesystem::path& data) {
  DefinitionsDto definitions = ReadDefinitionsFolder(content / "definitions");
  Bytes bytes = DefinitionsProtoFormatter::Format(definitions);
  BaseDataFacade::InitFromDto(std::move(definitions), std::move(bytes));
  ServerConfig config;
  config.BotService = {1000, 1000};  // bots join fast, as nobody else will
  GlobalConfiguration::SetServer(std::move(config));
  return std::make_unique<ServerThread>(ServerThread::Options{
      .DataFolder = data / "server", .Resources = content / "resources", .Role = UserRoleCode::Admin});
}

// Unless configured, the resources are on the same host as the list of servers.
std::string ResourcesUrl(const GameConfig& config, const std::string& discoveryUrl) {
  if (!config.ResourcesUrl.empty()) return config.ResourcesUrl;
  return discoveryUrl.substr(0, discoveryUrl.find('/', discoveryUrl.find("//") + 2)) + "/resources/";
}

Preloader& MakeLoadingScreen(Stage& stage, AssetLibrary& assets) {
  const auto screen = assets.Find<ObjectTemplate>("prefabs_screens_loadingscreen");
  return screen->Clone(stage.AddScene("Loading").Root()).GetOrAdd<Preloader>();
}

void SetWindowIcon(AssetLibrary& assets) {
  Device* screen = Device::Current();
  if (screen == nullptr || screen->Window() == nullptr) return;
  const auto emblem = assets.Find<SpriteAtlas>("atlases_preloader")->Find("Emblem");
  Image icon(emblem->Width, emblem->Height);
  icon.Paste(*emblem->Texture->Pixels(), -emblem->X, -emblem->Y);
  screen->SetIcon(icon.Half().Half());
}

// Tells the launcher when the game goes to the background, and when it returns.
class EntryPoint final : public Component {
 public:
  TestLauncher* Launcher = nullptr;

 private:
  void OnPause() override { Launcher->Pause(true); }
  void OnResume() override { Launcher->Pause(false); }
};

}  // namespace

Game::Game(class Stage& stage, const Options& options)
    : Stage(stage),
      Clock(options.Clock),
      Machine("arena", options.DataFolder),
      FolderLock(LockFile(Machine.DataFolder() / "settings.json")),
      Settings(Machine.DataFolder() / "settings.json"),
      Assets(EngineAssetTypes()),
      Program(OpenProgram(Assets, options.Content)),
      Config(Read<GameConfig>(*Program, "game")),
      Texts(BaseDataFacade::LocaleStrings(), Machine.SystemLanguage()),
      Analytics(*Config.Analytics, Events, AnalyticsClient),
      Notifications(DeviceNotifications, Texts),
      Server(options.DiscoveryUrl.empty() && Config.ServerDiscoveryUrl.empty()
                 ? StartServer(options.Content, Machine.DataFolder())
                 : nullptr),
      DiscoveryUrl(Server != nullptr               ? Server->DiscoveryUrl()
                   : !options.DiscoveryUrl.empty() ? options.DiscoveryUrl
                                                   : Config.ServerDiscoveryUrl),
      Discovery(DiscoveryUrl, Http),
      Screens(stage.AddScene("Screens"), Assets),
      Preloader(&MakeLoadingScreen(stage, Assets)),
      Client({*Clock, Routines, Events, Machine, SignIn, options.Connect,
              [this](const std::string& name, int value) { Analytics.SetEventSharedProperty(name, value); }}),
      Launcher(*this) {
  SetWindowIcon(Assets);
  StartCrashReports(CrashReports, Machine, Stage);
  StartSocialClient(SocialClient);
  StartAttribution(AttributionClient, *Config.Attribution);
  Analytics.Initialize();
  Stage.AddScene("Game").Add("EntryPoint").Add<EntryPoint>().Launcher = &Launcher;
  Stage.Every(FrameStep::Input, [this] { Client.Update(); });
  Stage.AddScene("DebugTools").Add("DebugToolsManager").Add<DebugToolsManager>().Initialize(Client, Screens);
  Loaded.emplace(*this);
  Launcher.Launch();
}

Game::Restartable::Restartable(Game& game)
    : Resources({.BaseUrl = ResourcesUrl(game.Config, game.DiscoveryUrl)}, game.Assets, game.Http,
                game.Machine, game.Routines),
      Skeletons(Resources, game.Routines),
      Sounds(Resources, game.Stage.The<SoundEngine>(), game.Events, game.Routines),
      ForScreens{game.Routines,
                 game.Events,
                 game.Screens,
                 game.Texts,
                 Resources,
                 Skeletons,
                 game.Client.Rooms,
                 game.Client.Ping,
                 game.Settings,
                 game.Machine,
                 game.Client.Services.SetSharedProperty,
                 [this](bool isMuted) { Sounds.Mapper.Mute(isMuted); },
                 [this] { return Sounds.Mapper.IsMuted(); },
                 game.Config.SupportEmail},
      Router(game.Client, {game.Stage, game.Assets, Resources, Skeletons, Sounds, game.Screens,
                           game.Client.Rooms, *game.Preloader}) {
  AddScreens(ForScreens);
}

// The server names its own arenas, and may replace any other text.
void Game::AddServerTexts() {
  try {
    auto texts = ReadJson(Program->Load<TextAsset>("LocaleStrings")->Text);
    if (const auto added = Assets.Find<TextAsset>("texts")) texts.merge_patch(ReadJson(added->Text));
    BaseDataFacade::InitLocaleStrings(texts);
  } catch (const std::exception& error) {
    Error(LogOf<Game>(), "Can't use the texts of the server", error);
  }
}

void Game::Reload(bool clearsCache) {
  Screens.CloseAll();
  Screens.ClearCache();
  if (clearsCache) Loaded->Resources.Reset(true);
  Loaded.emplace(*this);
}

void Game::ChooseServer(const List<ConfigHost>& hosts) {
  Preloader->Disable();
  Screens.ShowView<ServerSelectorViewModel>()->Set(hosts, [this](int index) {
    Preloader->Enable();
    Launcher.SelectServer(index);
  });
}

}  // namespace kelpo
