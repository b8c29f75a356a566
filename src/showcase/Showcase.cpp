#include "showcase/Showcase.h"

#include <algorithm>

#include "engine/EngineComponents.h"
#include "engine/assets/EngineAssets.h"
#include "engine/assets/TextAsset.h"
#include "engine/machine/Files.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "engine/picture/TextRenderer.h"
#include "engine/sound/SoundEngine.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/TextField.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/VirtualJoystick.h"
#include "showcase/Follower.h"
#include "showcase/Ground.h"
#include "showcase/Hero.h"
#include "showcase/Playground.h"
#include "showcase/Shot.h"
#include "showcase/Trigger.h"
#include "showcase/Zombie.h"

namespace kelpo {

namespace {

AssetTypes ShowcaseAssets() {
  RegisterEngineComponents();
  ComponentType::Register<Ground, Hero, Zombie, Shot, Kelpo, Fleeting, Follower, Trigger>();
  AssetTypes types = EngineAssetTypes();
  types.Add<HeroModel>(".hero.json", HeroModel::Read);
  types.AddRecord<ArenaPlan>(".plan.json");
  return types;
}

// Dusk with a few lamps, darker towards the edge of the picture.
Color LightOfEvening(Vector2 at, const Rect& picture) {
  static constexpr Vector2 Lamps[] = {{-2.3f, -2.3f}, {2.3f, -2.3f}, {-8, 1}, {8, 1}};
  Color light{0.60f, 0.58f, 0.80f};
  for (const Vector2 lamp : Lamps) {
    const Vector2 away = (at - lamp) * Vector2{1, 1.2f};
    const float part = std::max(0.0f, 1 - away.SqrMagnitude() / 11);
    light.r += 0.55f * part * part, light.g += 0.47f * part * part, light.b += 0.10f * part * part;
  }
  const Vector2 off = (at - picture.Center()) / picture.Size();
  const float edge = 1 - 0.55f * std::max(0.0f, off.SqrMagnitude() - 0.08f);
  return {std::min(light.r, 1.0f) * edge, std::min(light.g, 1.0f) * edge, std::min(light.b, 1.0f) * edge};
}

Coroutine PlayMusic(SoundEngine& sounds, Playground& playground) {
  while (sounds.FindEvent("event:/Music/Arena_1") == nullptr) co_yield 0;
  playground.Play("event:/Music/Arena_1");
}

}  // namespace

Showcase::Showcase(Stage& stage, const std::filesystem::path& bundle)
    : _stage(stage), _library(ShowcaseAssets()) {
  auto& playground = stage.The<Playground>();
  playground.Assets = _library.Open(ReadBytes(bundle), bundle.filename().string());
  LoadSounds();
  Fill();
  SceneObject& screen = playground.Put("screen", {});
  ListHeroes(screen);
  Wire(screen);
}

void Showcase::LoadSounds() {
  auto& sounds = _stage.The<SoundEngine>();
  for (const char* name : {"sounds_buttons", "sounds_ingameevent", "sounds_weapons", "sounds_zombies_simple",
                           "sounds_music_scenes_1"}) {
    for (const TextAsset& bank : _stage.The<Playground>().Assets->Load<TextGroupAsset>(name)->TextAssets) {
      const auto bytes = std::as_bytes(std::span(bank.Text));
      sounds.LoadBank(bank.Name, {bytes.begin(), bytes.end()});
    }
  }
}

void Showcase::Fill() {
  auto& playground = _stage.The<Playground>();
  playground.Put("arena", {});
  _stage.The<Painter>().LightAt = LightOfEvening;
  playground.Put("hero", {-1, -3});
  playground.Put("fat", {3.6, -4.2});
  playground.Put("walker", {-5, -4});
  for (const char* zombie : {"walker", "walker", "runner", "runner", "fat", "black"})
    playground.Put(zombie, playground.AnyPlace());
  for (const Vector2 near : {Vector2{0.7f, -1.7f}, {-3.4f, -3.7f}, {1, -4.2f}}) playground.Put("kelpo", near);
  for (int i = 0; i < 12; ++i) playground.Put("kelpo", playground.AnyPlace());
  SceneObject& camera = playground.Put("camera", {-1, -2});
  _stage.The<SoundEngine>().SetListener(&camera);
}

void Showcase::ListHeroes(SceneObject& screen) {
  auto& playground = _stage.The<Playground>();
  const auto row = playground.Assets->Load<ObjectTemplate>("row");
  SceneObject& list = *screen.FindBelow("Rows");
  for (const auto& skin : playground.Player->Model->Front->Skins) {
    if (skin->Name() == "default") continue;
    SceneObject& entry = row->Clone(list);
    entry.SetName(skin->Name());
    entry.FindBelow("Name")->Get<Label>()->Text = skin->Name();
    auto& portrait = *entry.FindBelow("Portrait")->Get<SkeletonAnimation>();
    portrait.Data = playground.Player->Model->Front;
    portrait.Skin = skin->Name();
    entry.Get<Button>()->Clicked.Listen(nullptr, [&playground, name = skin->Name()] {
      playground.Play("event:/Buttons/Click");
      playground.Player->Skin = name;
    });
  }
}

void Showcase::Wire(SceneObject& screen) {
  auto& playground = _stage.The<Playground>();
  Hero& hero = *playground.Player;

  auto& stick = *screen.FindBelow("Stick")->Get<VirtualJoystick>();
  stick.AxisEvent.Listen(&hero, [&](Vector2 axis) { hero.Way = axis; });

  auto& shoot = *screen.FindBelow("Shoot")->Get<Trigger>();
  shoot.Pressed.Listen(&hero, [&](Vector2) { hero.IsShooting = true; });
  shoot.Released.Listen(&hero, [&] { hero.IsShooting = false; });

  const auto& canvas = *screen.Get<Canvas>();
  screen.FindBelow("World")->Get<Trigger>()->Pressed.Listen(&hero, [&](Vector2 point) {
    hero.ShootAt(_stage.The<Painter>().MainCamera()->FromScreen(canvas.ToScreen(point)));
  });

  auto& title = *hero.Owner().FindBelow("Title")->Get<TextRenderer>();
  screen.FindBelow("Field")->Get<TextField>()->TextChanged.Listen(
      &hero, [&](const std::string& name) { title.Text = name; });

  auto& count = *screen.FindBelow("Count")->Get<Label>();
  playground.KelposChanged = [&](int kelpos) { count.Text = std::to_string(kelpos); };

  auto& sounds = _stage.The<SoundEngine>();
  screen.FindBelow("Music")->Get<Toggle>()->Changed.Listen(
      nullptr, [&](bool isOn) { sounds.SetMuted("bus:/Music", !isOn); });
  stick.Run(PlayMusic(sounds, playground));
}

}  // namespace kelpo
