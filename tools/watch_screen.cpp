#include <chrono>
#include <nlohmann/json.hpp>

#include "engine/Application.h"
#include "engine/EngineComponents.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "engine/machine/Files.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/widgets/Button.h"
#include "foundation/BackendLoggerProvider.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"
#include "screens/ArsenalItemScreen.h"
#include "ui/CollectionBinding.h"
#include "ui/GameObjectGroupActivationController.h"
#include "ui/UIManager.h"

using namespace kelpo;

int main(int, char** arguments) {
  BackendLoggerProvider log({{.Level = LogLevel::Information}});
  LogManager::Initialize(log);
  static const RxFacade rx;
  RxExtensions::Initialize(rx);
  RegisterEngineComponents();
  ComponentType::Register<CollectionBinding, Template, GameObjectGroupActivationController, DataSource>();
  AssetLibrary library(EngineAssetTypes());
  const auto bundle = library.Open(ReadBytes(arguments[1]), "screens");
  const auto bytes = ReadBytes(arguments[2]);
  const auto texts = nlohmann::json::parse(bytes.begin(), bytes.end())["English"];
  Application application("screen", 1280, 720, true);
  Stage& stage = application.TheStage();

  struct Wallet : ReactiveObject {
    Reactive<int> Kelpos{this, "Kelpos", 250};
  } wallet;
  const ScreenServices services{library, [&](const std::string& key) { return texts.value(key, key); },
                                wallet.Kelpos};
  UIManager screens(stage.ActiveScene(), library);
  AddScreen<ArsenalItemScreenViewModel>(screens, "prefabs_screens_itemscreen", services);
  const auto item = std::make_shared<ArsenalItemModel>();
  item->Name = "Pistol", item->Description = "Never leaves you.",
  item->Icon = "atlases_scenes_1_obstacles/Tree";
  item->Prices = {0, 50, 100, 300, 700}, item->Level = 2, item->CurrentResource = 4,
  item->TargetResource = 10;
  const auto upgrading = item->UpgradeCommand.Subscribe([&](ArsenalItemModel* it) {
    wallet.Kelpos = wallet.Kelpos - 300, it->CurrentResource = 0, it->TargetResource = 20,
    it->Level = it->Level + 1;
  });

  library.Find<ObjectTemplate>("prefabs_screens_itemscreen");
  const auto start = std::chrono::steady_clock::now();
  screens.ShowView<ArsenalItemScreenViewModel>("abovemain")->Item = item;
  const auto shown = std::chrono::steady_clock::now();
  std::printf("shown in %.3f ms\n", std::chrono::duration<double, std::milli>(shown - start).count());
  const auto picture = [&](const char* name) {
    for (int i = 0; i < 3; ++i) application.RunFrame(16ms);
    stage.RunFrame(16ms);
    application.Screen().Read().Save(std::string(arguments[3]) + name + ".png");
  };
  picture("1");
  wallet.Kelpos = 900, item->CurrentResource = 12;
  picture("2");
  stage.ActiveScene().Root().FindBelow("Upgrade")->Find("Upgrade")->Get<Button>()->Clicked();
  picture("3");
  const auto time = [](const char* what, int count, auto work) {
    const auto from = std::chrono::steady_clock::now();
    for (int i = 0; i < count; ++i) work();
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - from;
    std::printf("%s: %.4f ms\n", what, passed.count() / count);
  };
  time("show", 100, [&] { screens.ShowView<ArsenalItemScreenViewModel>("abovemain")->Item = item; });
  screens.CloseAll();
  screens.ShowView<ArsenalItemScreenViewModel>("abovemain")->Item = item;
  stage.RunFrame(16ms);
  time("a change of the level", 1000, [&] { item->Level = item->Level == 3 ? 2 : 3; });
  time("a change of the balance", 10000, [&] { wallet.Kelpos = wallet.Kelpos + 1; });
  int objects = 0;
  const auto count = [&](const auto& self, const SceneObject& object) -> void {
    ++objects;
    for (const auto& child : object.Children()) self(self, *child);
  };
  count(count, stage.ActiveScene().Root());
  std::printf("objects: %d\n", objects);
}
