#include "app/TestLauncher.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/Game.h"
#include "client/login/AppStoreTools.h"
#include "client/rooms/PVPRoom.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/DefValidators.h"
#include "definitions/DefinitionsDto.h"
#include "definitions/DefinitionsProtoFormatter.h"
#include "definitions/LevelDef.h"
#include "definitions/ScheduleLocationDefs.h"
#include "engine/picture/UploadPictures.h"
#include "foundation/LogManager.h"
#include "foundation/Mathf.h"
#include "machine/Until.h"
#include "presentation/BaseResources.h"
#include "presentation/BattleViewResources.h"
#include "ui/MessageBox.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

constexpr const char* ResourceDirKey = "ResourceDir";
constexpr const char* CacheVersionKey = "ForceClearCacheVersion";

String Or(const String& text, const char* fallback) { return text.empty() ? String(fallback) : text; }

bool EqualsIgnoringCase(const std::string& a, const std::string& b) {
  const auto lower = [](char c) { return std::tolower(static_cast<unsigned char>(c)); };
  return std::ranges::equal(a, b, {}, lower, lower);
}

}  // namespace

const TestLauncher::Box TestLauncher::Fatal{"ERROR_FATAL_TITLE", "ERROR_FATAL_MESSAGE",
                                            "ERROR_MESSAGEBOX_BUTTON_RETRY"};
const TestLauncher::Box TestLauncher::Network{"ERROR_SERVERDISCOVERY_NETWORK_TITLE",
                                              "ERROR_SERVERDISCOVERY_NETWORK_MESSAGE",
                                              "ERROR_MESSAGEBOX_BUTTON_RETRY"};
const TestLauncher::Box TestLauncher::NoServers{"ERROR_SERVERDISCOVERY_NOSERVERS_TITLE",
                                                "ERROR_SERVERDISCOVERY_NOSERVERS_MESSAGE",
                                                "ERROR_MESSAGEBOX_BUTTON_OK"};

TestLauncher::~TestLauncher() {
  _game.Notifications.ScheduleNotifications();
  _game.Routines.KillCoroutines(_loading);
  _game.Client.Api.RemoveAllHandlers(this);
}

void TestLauncher::Launch() {
  _game.Notifications.CancelAllNotification();
  if (_game.Notifications.IsLaunchedByNotification())
    _game.Events.Publish<GameViewEventLaunchedByNotification>();

  const int starts = _game.Settings.FindInt("GameStartCount").value_or(0);
  _game.Settings.Set("GameStartCount", starts + 1);
  if (starts == 0) _game.Events.Publish<GameViewEventFirstGameStart>();

  _game.Client.StateMachine.FatalConnectionError
      .Subscribe([this](DisconnectCodes code) { OnConnectionError(code); })
      .AddTo(_subscriptions);
  _loading = _game.Routines.NewCoroutineTag();
  _game.Routines.RunCoroutine(Discover(), _loading);
}

void TestLauncher::Pause(bool isPaused) {
  isPaused ? _game.Notifications.ScheduleNotifications() : _game.Notifications.CancelAllNotification();
}

// ---- A server

Coroutine TestLauncher::Discover() {
  const auto servers = _game.Discovery.Request(
      {_game.Machine.DeviceId(), GlobalConfiguration::GameVersion, static_cast<int>(_game.Machine.Kind())});
  co_yield Until(servers);
  try {
    OnServers(servers->Result());
  } catch (const std::exception& error) {
    Fail(Failure::NetworkDiscoveryError,
         fmt::format("Can't get the list of servers from {}: {}", _game.DiscoveryUrl, error.what()), Network);
  }
}

void TestLauncher::OnServers(const ServerDiscoveryResponse& response) {
  GlobalConfiguration::Client().Hosts = response.Hosts;
  switch (response.ErrorCode) {
    case ServerDiscoveryErrorCode::OldVersion:
      return AskForUpdate();
    case ServerDiscoveryErrorCode::Success:
      if (response.IsAutoConnect) return SelectServer(0);
      if (!response.Hosts.empty()) return _game.ChooseServer(response.Hosts);
      [[fallthrough]];
    case ServerDiscoveryErrorCode::NoServers:
      return Fail(Failure::NoServersFound, "The list of servers is empty", NoServers);
  }
  Fail(Failure::UnknownDiscoveryError,
       fmt::format("Discovery error: Unknown discovery error code {}", int(response.ErrorCode)));
}

void TestLauncher::SelectServer(int serverIndex) {
  _game.Events.Publish<GameViewEventFirstConnectionToServer>();
  ClientConfig& config = GlobalConfiguration::Client();
  config.SelectHost(serverIndex);
  const ConfigHost host = config.SelectedHost().value_or(ConfigHost());
  _resourceDir = Or(host.ResourceDir, "master");
  const String cacheVersion = Or(host.ForceClearCacheVersion, "0");

  ISettings& settings = _game.Settings;
  const bool isCacheValid =
      EqualsIgnoringCase(settings.FindString(ResourceDirKey).value_or(""), _resourceDir) &&
      EqualsIgnoringCase(settings.FindString(CacheVersionKey).value_or(""), cacheVersion);
  if (!isCacheValid) {
    if (!_game.Loaded->Resources.Reset(true)) {
      return Fail(
          Failure::ClearCache,
          fmt::format("Unable to clear cache for version - ResourceDir: {} ForceClearCacheVersion: {}",
                      host.ResourceDir, host.ForceClearCacheVersion));
    }
    settings.Set(ResourceDirKey, _resourceDir);
    settings.Set(CacheVersionKey, cacheVersion);
  }
  _game.Client.Api.HandleMessage(this, &TestLauncher::OnDefinitions);
  _game.Client.StateMachine.SetState(GameState::WaitForConnect);
  _game.Routines.RunCoroutine(WaitForDefinitions(), _loading);
}

// Fails when nothing arrives any more: a server may accept the connection and never answer, and a firewall
// may drop it silently. OnDefinitions ends this.
Coroutine TestLauncher::WaitForDefinitions() {
  const ConnectionAdapter& link = _game.Client.Link;
  DateTime heard;
  do {
    heard = link.LastArrival();
    co_yield ServerTimeout;
  } while (link.LastArrival() != heard);
  if (_game.Client.StateMachine.State() != GameState::Disconnected)
    OnConnectionError(DisconnectCodes::DISCONNECTED_BY_PING);
}

// ---- What the game needs

// A server may send them again, but the game loads only once per connection.
void TestLauncher::OnDefinitions(const DefsResponse& response) {
  _game.Client.Api.RemoveAllHandlers(this);
  Info(LogOf<TestLauncher>(), "Defs are loaded.");
  _game.Routines.KillCoroutines(_loading);
  try {
    DefinitionsDto definitions = DefinitionsProtoFormatter::ReadDefinitions(response.Defs);
    ValidateNumbers(definitions);
    BaseDataFacade::InitFromDto(std::move(definitions), response.Defs);
  } catch (const std::exception& error) {
    return Fail(Failure::UnableToParseDefs, fmt::format("Unable to deserialize defs: {}", error.what()));
  }
  _game.Routines.RunCoroutine(Load(), _loading);
}

Coroutine TestLauncher::Load() {
  // Makes a notifier that moves the progress bar between two values. It's disposed once it has the result.
  const auto notifier = [this](float from, float to) {
    const auto made = _game.Loaded->Resources.GetNotifier(_game.Loaded->Loading);
    made->OnProgressChange(
        [=, this](float part) { _game.Preloader->SetProgress(Mathf::Lerp(from, to, part)); });
    return made;
  };

  ILogger& log = LogOf<TestLauncher>();
  Trace(log, "Initializing Resource System...");
  _game.Preloader->SetProgressView(true);
  const auto catalogue = notifier(0, 0);
  _game.Loaded->Resources.Initialize(_resourceDir, catalogue);
  while (!catalogue->IsDisposed()) co_yield 0.0f;
  if (!catalogue->HasSucceeded()) {
    Fail(Failure::ResourceSystemInit, "Unable to initialize resource system.", Fatal, true);
    co_return;
  }

  Trace(log, "Loading base resources...");
  _game.Preloader->Enable();
  const auto resources = notifier(0, 0.5f);
  try {
    _game.Loaded->Resources.PreloadAsync(BaseResources(), resources);
  } catch (const std::exception& error) {  // the definitions lack today's level
    Fail(Failure::BaseResourcesLoad, fmt::format("Failed to preload base resources! {}", error.what()));
    co_return;
  }
  while (!resources->IsDisposed()) co_yield 0.0f;
  if (!resources->HasSucceeded()) {
    Fail(Failure::BaseResourcesLoad, "Failed to preload base resources!", Fatal, true);
    co_return;
  }
  _game.AddServerTexts();

  Trace(log, "Initializing Sound System...");
  const auto sounds = notifier(0.5f, 0.7f);
  _game.Loaded->Sounds.Loader.LoadSounds(SoundResources, sounds);
  while (!sounds->IsDisposed()) co_yield 0.0f;
  if (!sounds->HasSucceeded()) {
    Stop("Unable to load base sound banks.", Fatal, true);
    co_return;
  }
  Trace(log, "Initializing Sound System event mapper...");
  const auto soundMap = notifier(0.7f, 0.7f);
  _game.Loaded->Sounds.Mapper.InitializeAsync([soundMap] { soundMap->EmptySuccess(); });
  while (!soundMap->IsDisposed()) co_yield 0.0f;

  _game.Events.Publish<GameViewEventMusicInMeta>();
  _game.Events.Publish<GameViewEventBaseResourcesLoadedFirstTime>();
  try {
    _game.Screens.WarmUp();
  } catch (const std::exception& error) {
    Fail(Failure::ViewsWarmUp, fmt::format("Failed to warm up resources! {}", error.what()), Fatal, true);
    co_return;
  }
  _game.Routines.RunCoroutine(EnterFirstRoom(), _loading);
}

Coroutine TestLauncher::EnterFirstRoom() {
  // Prepares the large pictures of the title screen during the rest of the progress bar.
  const std::vector<std::string> pictures{"atlases_backgrounds", "rigs_hero_base", TodaysMenuPicture()};
  float progress = 0.7f;
  for (const std::string& picture : pictures) {
    co_yield UploadPictures(_game.Assets, std::vector(1, picture));
    _game.Preloader->SetProgress(progress += 0.08f);
  }
  Info(LogOf<TestLauncher>(), "Resources are loaded!");
  _game.Client.StateMachine.SetState(GameState::Authenticated);

  // Prepares the arsenal's icons, some of which matches use as well, while the player looks at the title
  // screen.
  const std::vector<std::string> icons{"atlases_icons_menu", "atlases_icons_standardweapon",
                                       "atlases_icons_ultimateweapon", "atlases_icons_perks",
                                       "atlases_icons_backpacks"};
  co_yield UploadPictures(_game.Assets, icons);
}

std::vector<std::string> TestLauncher::BaseResources() const {
  std::vector<std::string> ids = ResourceSystemBaseResources;
  ids.insert(ids.end(), SoundResources.begin(), SoundResources.end());
  for (const RoomIdentity& room : {RoomIdentity{TodaysLevel(), RoomTypeCode::PVP},
                                   RoomIdentity{TutorialLevel, RoomTypeCode::Tutorial}}) {
    for (std::string& id : BattleViewResources(room).All()) ids.push_back(std::move(id));
  }
  ids.push_back(TodaysMenuPicture());
  ids.emplace_back("atlases_scenes_common_bigicons");
  return ids;
}

// The index is that of the first login. The server may have got a shorter schedule since then.
int TestLauncher::TodaysLevel() const {
  const auto& levels = BaseDataFacade::Instance().ScheduleLocationDefs->LocationIds;
  const auto index = std::size_t(_game.Client.Api.CurrentScheduleIndex);
  return levels.at(index < levels.size() ? index : 0);
}

std::string TestLauncher::TodaysMenuPicture() const {
  return fmt::format("atlases_scenes_{}_meta", TodaysLevel());
}

// ---- What goes wrong

void TestLauncher::OnConnectionError(DisconnectCodes code) {
  Trace(LogOf<TestLauncher>(), "StateMachine error code: " + NameOf(code));
  switch (code) {
    case DisconnectCodes::SERVER_NOT_FOUND:
      return Fail(Failure::ServerNotFound, "The game server can't be reached");
    case DisconnectCodes::DISCONNECTED_FROM_SERVER:
      return Fail(Failure::DisconnectByServer, "The game server has ended the connection");
    case DisconnectCodes::DISCONNECTED_BY_PING:
      return Fail(Failure::DisconnectByPing, "The game server doesn't answer", Network);
    case DisconnectCodes::APP_IS_OUTDATED_ERROR:
      return AskForUpdate();
    case DisconnectCodes::AUTH_ERROR:
      break;  // a refused login is only logged
  }
  _game.Events.Publish(GameEventFailure(Failure::Unknown));
  Error(LogOf<TestLauncher>(), "Connection error code: " + NameOf(code));
}

// The box stays open, as this version of the game can't be used.
void TestLauncher::AskForUpdate() {
  _game.Events.Publish(GameEventFailure(Failure::OldClientVersion));
  Error(LogOf<TestLauncher>(), "The game server has another version. The game must be updated");
  const auto text = [this](const char* key) { return _game.Texts.Localize(key); };
  SystemMessage(_game.Screens, text("ERROR_SERVERDISCOVERY_OLDCLIENT_TITLE"),
                text("ERROR_SERVERDISCOVERY_OLDCLIENT_MESSAGE"),
                {{.Caption = text("ERROR_MESSAGEBOX_BUTTON_UPDATE"),
                  .Action =
                      [this] {
                        _game.Events.Publish<GameViewEventGoToStore>();
                        GoToStore(_game.Machine, _game.Config.StoreId);
                      },
                  .IsDefault = true,
                  .AutoClose = false}});
}

void TestLauncher::Fail(Failure code, const std::string& log, const Box& box, bool clearsCache) {
  _game.Events.Publish(GameEventFailure(code));
  Stop(log, box, clearsCache);
}

void TestLauncher::Stop(const std::string& log, const Box& box, bool clearsCache) {
  Error(LogOf<TestLauncher>(), log);
  if (!std::exchange(_isFatalErrorShown, true)) ShowBox(box, clearsCache);
}

// Waits for the next frame, as the failure may have happened within a call of an object that ends here.
void TestLauncher::ShowBox(const Box& box, bool clearsCache) {
  _game.Stage.Post([this, box, clearsCache] {
    if (IsReadingResults()) return ShowBox(box, clearsCache);
    _game.Routines.KillCoroutines(_loading);  // nothing goes on behind the box
    _game.Loaded->Loading.Clear();
    try {
      _game.Client.Rooms.RoomExit();
    } catch (const std::exception& error) {
      Error(LogOf<TestLauncher>(), "Unable to exit room", error);
    }
    _game.Preloader->SetProgressView(false);
    _game.Client.StateMachine.SetState(GameState::Disconnected);
    const auto text = [this](const char* key) { return _game.Texts.Localize(key); };
    const auto shown = SystemMessage(
        _game.Screens, text(box.Title), text(box.Message),
        {{text(box.Button), [this, clearsCache] { Restart(clearsCache); }, /* IsDefault = */ true}});
    if (shown == nullptr) _isFatalErrorShown = false;  // the next failure tries again
  });
}

// The results need no server, so the box waits until the player leaves them.
bool TestLauncher::IsReadingResults() const {
  const auto* match = dynamic_cast<const PVPRoom*>(_game.Client.Rooms.Room());
  return match != nullptr && match->IsOver();
}

void TestLauncher::Restart(bool clearsCache) {
  _game.Events.Publish<GameViewEventFailureRestart>();
  _game.Stage.Post([this, clearsCache] {  // not within the call of the button
    _isFatalErrorShown = false;
    _game.Reload(clearsCache);
    _game.Preloader->SetProgress(0);
    _game.Routines.WaitAndInvoke(1, [this] { _game.Routines.RunCoroutine(Discover(), _loading); }, _loading);
  });
}

}  // namespace kelpo
