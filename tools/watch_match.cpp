#include <optional>

#include "definitions/Configuration.h"
#include "engine/Application.h"
#include "engine/EngineComponents.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "engine/machine/Files.h"
#include "foundation/BackendLoggerProvider.h"
#include "match/TimersService.h"
#include "presentation/GameView.h"
#include "presentation/ViewManager.h"
#include "showcase/Ground.h"
#include "showcase/Shot.h"

using namespace kelpo;

int main(int, char** arguments) {
  BackendLoggerProvider log({{.Level = LogLevel::Information}});
  LogManager::Initialize(log);
  GlobalConfiguration::SetClient(ClientConfig());
  RegisterEngineComponents();
  RegisterViews();
  ComponentType::Register<Ground>();
  AssetTypes types = EngineAssetTypes();
  types.Add<HeroModel>(".hero.json", HeroModel::Read);
  types.AddRecord<ArenaPlan>(".plan.json");
  AssetLibrary library(std::move(types));
  const auto bundle = library.Open(ReadBytes(arguments[1]), "showcase");

  Application application("match", 1280, 720, true);
  Stage& stage = application.TheStage();

  AntiCore core(7);
  core.LoopProvider.Init(100ms);
  std::optional<ViewManager> views(std::in_place, core, stage, library);
  core.Container.AddResolver<IAssetSource>([&](const Entity*) { return &library; });
  core.Container.Create<TimersService>();
  core.Container.Create<GameView>();

  const auto add = [&](const char* name, const char* skin, const char* weapon, Vector2 at,
                       Vector2 aim) -> StandInPlayer& {
    return core.Container.Create<StandInPlayer>([&](StandInPlayer& it) {
      it.Name = name, it.SkinName = skin, it.CurrentWeapon = weapon, it.Position = at, it.AimDirection = aim;
      it.MaxHealth = 100, it.Health = 70, it.Clips = 4, it.FilledClips = 2.5f, it.KelpoCapacity = 10;
    });
  };
  StandInPlayer& ada = add("Ada", "Robot", "pistol", {0, 0}, {1, 0});
  StandInPlayer& bob = add("Bob", "Pirate", "minigun", {2, 1}, {-1, -0.6f});
  add("Cyd", "Rival", "pistol", {-2, 0.5f}, {0.2f, 1});
  for (int frame = 0; frame < 180; ++frame) {
    if (frame % 6 == 0) {
      core.LoopProvider.Update();
      for (ISteppable* it : core.Domain.All<ISteppable>()) it->Step();
      ada.Velocity = {2, 0};
      ada.Position = ada.Position() + Vector2{0.08f, 0};
      if (frame == 60) ada.Kelpos = 3, bob.Health = 15, bob.FilledClips = 0.3f;
      if (frame == 168) ada.WeaponUsed.Call(true);
    }
    application.RunFrame(16ms);
  }
  stage.RunFrame(16ms);
  application.Screen().Read().Save(arguments[2]);
  views.reset();
  application.RunFrame(16ms);
}
