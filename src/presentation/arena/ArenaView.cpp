#include "presentation/arena/ArenaView.h"

#include <fmt/format.h>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/DecorDef.h"
#include "definitions/LevelDef.h"
#include "engine/picture/Painter.h"
#include "engine/picture/SortingGroup.h"
#include "engine/stage/ObjectTemplate.h"
#include "foundation/LogManager.h"
#include "presentation/Pictures.h"
#include "presentation/arena/ArenaLight.h"
#include "presentation/arena/EnvironmentRigView.h"

namespace kelpo {

void ArenaView::OnStart() {
  ShowGround();
  AddFog();
  AddObjects();
  The<Painter>().LightAt = [light = ArenaLight(LevelDef())](Vector2 at, const Rect&) { return light(at); };
  if (Room->RoomType == RoomTypeCode::Tutorial) AddNeighbours();
}

void ArenaView::OnEnd() { The<Painter>().LightAt = nullptr; }

// The ground's size comes from the definitions, not from the resolution and shape of its picture. If a level
// has none, the ground is as wide as the arena.
void ArenaView::ShowGround() {
  const auto picture = Asset<Texture>(fmt::format("textures_scenes_{}_base_hugeback", Room->Id));
  const auto& settings = BaseDataFacade::Instance().CommonSettings;
  const float pixelsPerUnit = settings ? settings->SpritePixelsPerUnit : 280;
  const Vector2 size = LevelDef().HugeBackgroundOriginalSize / pixelsPerUnit;
  const float width = size.x > 0 ? size.x : LevelDef().Rect.width;
  Ground->Sprite = Sprite::Whole(picture, static_cast<float>(picture->Width()) / width);
  if (size.y > 0) Ground->Owner().Transform().LocalScale = {1, size.y / Ground->Sprite->Size().y, 1};
}

// A strip along each edge, transparent on the inside and dark on the outside.
void ArenaView::AddFog() {
  constexpr float Width = 10.24f, Inside = Width / 4, Beyond = 20;
  const auto strip = Asset<ObjectTemplate>("prefabs_scenes_common_borderfog");
  const Vector2 half = Ground->Bounds().Size() / 2;
  const auto add = [&](Vector2 outwards, float angle, float length) {
    SceneObject& fog = strip->Clone(Object());
    fog.Transform().LocalPosition = Vector3(outwards * (half + Vector2{Inside, Inside}));
    fog.Transform().LocalAngles = {0, 0, angle};
    if (auto* picture = fog.Get<SpriteRenderer>()) picture->Size = Vector2{Width, length + Beyond};
  };
  add({-1, 0}, 180, 2 * half.y);
  add({1, 0}, 0, 2 * half.y);
  add({0, 1}, 90, 2 * half.x);
  add({0, -1}, -90, 2 * half.x);
}

// If one has no picture, only that one is missing.
void ArenaView::AddObjects() {
  for (const LevelDef::ObjectOnLevel& it : LevelDef().Objects) {
    try {
      if (it.Type == ObjectType::Decal) AddDecal(it);
      if (it.Type == ObjectType::Decor) AddDecor(it);
    } catch (const std::exception& error) {
      Error(LogOf<ArenaView>(), "Can't show an object of the level.", error);
    }
  }
}

void ArenaView::AddDecal(const LevelDef::ObjectOnLevel& it) {
  auto& picture = AddObject(it).Add<SpriteRenderer>();
  picture.Sprite = Asset<Sprite>(fmt::format("atlases_scenes_{}_decals/{}", Room->Id, it.DefName));
  picture.SortingOrder = -4;
}

// It is sorted among players and zombies by its position.
void ArenaView::AddDecor(const LevelDef::ObjectOnLevel& it) {
  SceneObject& object = AddObject(it);
  object.Add<SortingGroup>();
  ShowByPivot(object.AddChild("Picture").Add<SpriteRenderer>(),
              Asset<Sprite>(fmt::format("atlases_scenes_{}_decors/{}", Room->Id, it.DefName)),
              BaseDataFacade::Instance().DecorDefs[it.DefId].Pivot);
}

SceneObject& ArenaView::AddObject(const LevelDef::ObjectOnLevel& it) {
  SceneObject& object = Object().AddChild(it.DefName);
  object.Transform().LocalPosition = Vector3(it.Position);
  object.Transform().LocalAngles = {0, 0, it.Rotation};
  object.Transform().LocalScale = {it.Scale.x, it.Scale.y, 1};
  return object;
}

// Zombies and other figures around the tutorial's arena, as scenery.
void ArenaView::AddNeighbours() {
  using Settings = EnvironmentRigView::EnvironmentRigSettings;
  static const Settings Neighbours[] = {
      {"baloons", {-11.473f, 2.127f}},           {"carzombie", {-7.654f, 1.89f}, 1.15f},
      {"downwindowzombie1", {-18.282f, 0.783f}}, {"downwindowzombie2", {-17.609f, 1.22f}},
      {"fancezombie1", {-13.931f, 2.365f}},      {"fancezombie2", {-13.833f, 2.534f}},
      {"fancezombie3", {-14.474f, 2.554f}},      {"fatzombie", {-15.706f, -2.976f}},
      {"poolzombie", {-5.238f, -2.705f}, 1, 1},  {"topwindowzombie", {-17.693f, 2.99f}}};
  for (const Settings& it : Neighbours) {
    Create<EnvironmentRigView>([&](EnvironmentRigView& view) { view.VisualizationSettings = it; });
  }
}

}  // namespace kelpo
