#include <gmock/gmock.h>

#include <functional>

#include "definitions/fixtures/PlayableSet.h"
#include "foundation/Vector2Extention.h"
#include "match/fixtures/TestMatch.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/PDWeapon.h"
#include "match/weapons/WeaponClipController.h"

namespace kelpo {
namespace {

using testing::FloatNear;

using Changes = std::function<void(WeaponDef& pistol)>;

// Shoots to the right with a changed pistol; the client reports every shot as made. Returns the angles of the
// new bullets in each tick.
std::vector<std::vector<float>> Shoot(int ticks, const Changes& change) {
  TestMatch world;
  const ChangedPlayableSet definitions([&](DefinitionsDto& set) { change(set.WeaponDefs.at(0)); });
  Player& player = world.Join(1);
  player.SpawnAt({0, 0});
  world.Run(1s);
  Input& input = *player.Profile->Input;
  input.DirectionAxis = Vector2::Right;
  input.IsManualAiming = true;
  input.ShootWasMade = true;

  std::vector<std::vector<float>> angles;
  while (ticks-- > 0) {
    world.Tick();
    auto& ofTick = angles.emplace_back();
    for (const PDBullet* bullet : world.Domain.All<PDBullet>()) {
      const bool isNew = !bullet->IsDead && bullet->Position() == bullet->StartPosition();
      if (isNew) ofTick.push_back(Vector2Extention::AngleInDegrees(bullet->Direction));
    }
  }
  return angles;
}

TEST(PDWeapon, ScattersByATable) {
  using enum AttributeType;
  const struct {
    int count;
    float fan;
    bool isRandom;
    std::vector<float> angles;
  } rows[] = {
      {3, 30, false, {-15, 0, 15}},
      {3, 30, true, {-3.3f, 12.6f, 17.4f}},
      {1, 10, true, {-2.8f}},
  };
  for (const auto& row : rows) {
    const auto shot = Shoot(1, [&](WeaponDef& pistol) {
      pistol.AttributeBaseValues[WeaponBurstCount] = float(row.count);
      pistol.AttributeBaseValues[WeaponShootScatter] = row.fan;
      pistol.ScatterRnd = row.isRandom;
    });
    EXPECT_THAT(shot[0], testing::Pointwise(FloatNear(0.001f), row.angles));
  }
}

TEST(PDWeapon, CountsDelaysInFrames) {
  using enum AttributeType;
  const struct {
    float aimDelay, shootDelay, burstDelay, burstCount;
    const char* shots;
  } rows[] = {
      {0, 300, 0, 1, "1..1..1..1.."},
      {250, 350, 0, 2, "..2..2..2..2"},  // rounded down to whole frames
      {0, 500, 200, 2, "1.1..1.1..1."},
  };
  for (const auto& row : rows) {
    std::string shots;
    const auto all = Shoot(12, [&](WeaponDef& pistol) {
      pistol.AttributeBaseValues[WeaponAimDelay] = row.aimDelay;
      pistol.AttributeBaseValues[WeaponShootDelay] = row.shootDelay;
      pistol.AttributeBaseValues[WeaponBurstDelay] = row.burstDelay;
      pistol.AttributeBaseValues[WeaponBurstCount] = row.burstCount;
    });
    for (const auto& angles : all) shots += angles.empty() ? '.' : char('0' + angles.size());
    EXPECT_EQ(shots, row.shots);
  }
}

TEST(WeaponClip, RefillsOneCellAfterAnother) {
  TestMatch::Prepare();
  WeaponClipController clip(2, 300);  // three frames for each
  std::string cells;
  const auto pass = [&](int frames) {
    while (frames-- > 0) {
      clip.Update();
      cells += char('0' + clip.FullCellsCount());
    }
  };
  EXPECT_TRUE(clip.UseCell(0.2f));
  pass(3);  // no cell refills in the first two
  EXPECT_TRUE(clip.UseCell(0.1f));
  EXPECT_FALSE(clip.UseCell(0.1f));
  EXPECT_NEAR(clip.FilledCellsCount(), 0.333f, 0.001f);
  pass(8);
  EXPECT_EQ(cells, "11100111222");

  WeaponClipController quick(1, 10);
  quick.UseCell(0);
  quick.Update();
  EXPECT_EQ(quick.FullCellsCount(), 1);
}

}  // namespace
}  // namespace kelpo
