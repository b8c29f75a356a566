#pragma once

namespace kelpo {

// The fixed numbers of the physics engine. Client and server must agree on each.
namespace QuibConfig {

inline constexpr float DefaultDeltaTime = 0.02f;
inline constexpr int DefaultIterationCount = 80;

// How far a sensor moves between two looks at what it touches.
inline constexpr float ContinuousForwardStep = 0.05f;
// Farther than through any arena. It jumps over the rest, or one that is fast enough would look for ever.
inline constexpr int ContinuousForwardStepsMax = 1000;

// A body inside a static one is pushed out in steps of this length, and gives up after so many.
inline constexpr float PushOutStep = 0.03f;
inline constexpr int PushOutStepsMax = 20;

inline constexpr float AabbExtension = 0.2f;  // margin of polygon boxes and of leaves in the tree
inline constexpr int MaxContacts = 500;       // of one pair of shapes
inline constexpr float MinimumDynamicMass = 0.00001f;
inline constexpr float ExplosionOccluderSlop = 0.05f;

}  // namespace QuibConfig
}  // namespace kelpo
