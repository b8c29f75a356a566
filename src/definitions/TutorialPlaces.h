#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

// The places of the tutorial's script. The player walks from left to right: kelpos, a door, zombies, another
// door, a zombie that is too strong for a pistol, the collector, the opponent and the van. The definition of
// TutorialLevel must suit them, and has the place of the collector.
struct TutorialPlaces {
  static inline const std::vector<Vector2> Kelpos{
      {-12.14f, 0.5f}, {-10.78f, 0.84f}, {-9.32f, 0.28f}, {-8.16f, -0.56f}, {-6.7f, -0.65f}};
  static inline const std::vector<Vector2> FirstDoor{
      {-5.1f, 0.7f}, {-2.95f, -0.52f}, {-4.5f, -0.72f}, {-6.66f, 0.5f}};
  static constexpr Vector2 Pistol{-1, 0.8f};
  static constexpr Vector2 Walker{1, 1.5f};
  static constexpr Vector2 Runner{1, 0};
  static inline const std::vector<Vector2> SecondDoor{
      {7, 1.8f}, {7.735f, 0.488f}, {5.842f, -0.7f}, {5.127f, 0.655f}};
  static constexpr Vector2 UltimateRoom{5.6f, 0.15f};
  static constexpr Vector2 Minigun{8, 0.02f};
  static constexpr Vector2 BigEnemy{10.1f, -1.17f};
  static constexpr Vector2 Opponent{15.85f, 0.56f};
  static constexpr Vector2 VanDoor{16.06f, 1.28f};
};

}  // namespace kelpo
