#pragma once

namespace kelpo {

// The fixed numbers of the physics engine. Client and server must agree on each.
namespace QuibConfig {

inline constexpr float DefaultDeltaTime = 0.02f;
inline constexpr int DefaultIterationCount = 80;

// The distance that a sensor moves between two checks for touches.
inline constexpr float ContinuousForwardStep = 0.05f;
// The maximum number of such steps, which is enough to cross any arena. A faster sensor jumps over the rest
// of its way, as checking it all could take hours.
inline constexpr int ContinuousForwardStepsMax = 1000;

// A body inside a static one is pushed out in steps of PushOutStep, but at most PushOutStepsMax of them.
inline constexpr float PushOutStep = 0.03f;
inline constexpr int PushOutStepsMax = 20;

inline constexpr float AabbExtension = 0.2f;  // margin of polygon boxes and of leaves in the tree
inline constexpr int MaxContacts = 500;       // of one pair of shapes
inline constexpr float MinimumDynamicMass = 0.00001f;
inline constexpr float ExplosionOccluderSlop = 0.05f;

}  // namespace QuibConfig
}  // namespace kelpo
