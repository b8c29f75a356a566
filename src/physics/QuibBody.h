#pragma once

#include <cmath>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "physics/HistoryBuffer.h"
#include "physics/QuibMath.h"

namespace kelpo {

class Object;
class QuibShape;
class QuibWorld;

// A rigid body with some shapes, a position and a velocity, which never rotates by itself. Worlds create and
// destroy bodies, and use the same object again for another body; then its Incarnation is different.
class alignas(64) QuibBody {
 public:
  // Set by the game, and reset to these values when the body is destroyed.
  bool IsEnabled = true;  // a disabled body is frozen and intangible
  bool IsSensor = false;  // moves in small steps and touches everything on its way
  // Stepped only by QuibWorld::Update(body). But the step of the world can push it out of a static body.
  bool IsSharedBody = false;
  bool CollideWithStatic = true;
  bool CollideWithDynamic = true;
  bool NoticesDynamic = true;  // false: touches no dynamic body; faster than a filter
  bool SendDebugInfo = false;

 private:
  // What each step uses comes first, and fills two cache lines with the members above: hardly any body is in
  // the processor's cache when its match has a tick.
  bool _isStatic = true;
  bool _nearWithStatic = false;
  bool _hasMoved = true;                   // may have moved since its last collision check
  bool _isAwake = false;                   // takes part in the next collision check
  bool _collideContinuousApplied = false;  // a static body pushed it during this step
  HistoryRecord _state;
  Vector2 _linearVelocity;
  int _index = -1;    // in the world's list of bodies
  int _proxyId = -1;  // in its broad phase
  QuibWorld* _world = nullptr;
  std::vector<QuibShape*> _shapes;
  HistoryBuffer _history;

 public:
  using CollisionFilter = std::function<bool(QuibBody& self, QuibBody& other)>;
  using TouchCallback = std::function<void(QuibBody& self, QuibBody& touched)>;

  // Also set by the game, and reset. Filters are called during a step, so they must not change anything. They
  // must always return the same for the same two bodies, as they aren't called again while these lie still.
  Object* UserData = nullptr;        // the game object that the body belongs to
  CollisionFilter CanTouchFilter;    // which bodies it can touch; empty: all
  CollisionFilter CanCollideFilter;  // which bodies it can't pass through; empty: all
  TouchCallback OnTouching;          // called after all collisions are handled, so it may destroy any body
  std::string UserDebugInfo = "NONE";

  // The game object and the normal of the static body that last pushed this one. NearWithStatic tells whether
  // this has happened since its last call.
  Object* NearestStaticUserObject = nullptr;
  Vector2 NearestStaticNormal;
  bool NearWithStatic() { return std::exchange(_nearWithStatic, false); }

  QuibBody() = default;
  QuibBody(const QuibBody&) = delete;
  QuibBody& operator=(const QuibBody&) = delete;

  void Enable();  // for a static body, changing IsEnabled isn't enough
  void Disable() { IsEnabled = false; }

  bool IsStatic() const { return _isStatic; }
  QuibWorld* World() const { return _world; }  // null outside of a world
  std::int64_t Id() const { return _id; }
  int Incarnation() const { return _incarnation; }
  const std::vector<QuibShape*>& Shapes() const { return _shapes; }
  std::string InternalDebugInfo() const;

  const HistoryRecord& State() const { return _state; }
  const QuibAABB& AABB() const { return _state.Aabb; }
  Vector2 Position() const { return _state.Position; }
  void SetPosition(Vector2 position);
  Vector2 Facing() const { return _state.Facing; }
  float Angle() const { return _angle; }
  void SetAngle(float radians);

  Vector2 LinearVelocity() const { return _linearVelocity; }
  void SetLinearVelocity(Vector2 velocity) {
    if (std::isunordered(velocity.x, velocity.y)) ThrowVelocityIsNan();
    _linearVelocity = velocity;
  }
  void ApplyImpulse(Vector2 impulse) { SetLinearVelocity(_linearVelocity + impulse * _invMass); }
  float Mass() const { return _mass; }
  float InvMass() const { return _invMass; }  // 0 for static bodies, like InvInertia
  float InvInertia() const { return _invInertia; }

  bool CanCollide(QuibBody& other);

  // The state some ticks ago; 0 is the current one.
  const HistoryRecord& GetState(int ticksBehind) const;
  bool TryGetSpace(int ticksBehind, Vector2& position, Vector2& facing) const;

  // Queries in world coordinates, for the current state or the one some ticks ago.
  bool QueryAABBOnly(const QuibAABB& worldBounds, int ticksBehind = 0) const;
  bool QueryPoint(Vector2 point, int ticksBehind = 0) const;
  bool QueryCircle(Vector2 origin, float radius, int ticksBehind = 0) const;
  // Both return true if `result` contains a hit afterwards, even an earlier one.
  bool RayCast(const QuibRayCast& ray, QuibRayResult& result, int ticksBehind = 0) const;
  bool CircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result, int ticksBehind = 0) const;

  static bool DisallowDynamic(const QuibBody* a, const QuibBody* b) {  // one of the two must be static
    return a != nullptr && b != nullptr && (a->IsStatic() || b->IsStatic());
  }

 private:
  friend class QuibWorld;
  template <typename T>
  friend class QuibPool;

  void Initialize(Vector2 position, float radians, const std::vector<QuibShape*>& shapes);
  void MakeDynamic();  // its mass is that of its shapes
  void Reset();

  // Moves a body that isn't a sensor by one step.
  void Integrate();

  // Move a sensor in small steps: call the first function once, then the second one until it returns false.
  void PrepareContinuousForward();
  bool ContinuousForwardUpdate();

  // Moves this body out of a static one that it overlaps.
  void PushOut(const QuibBody& fixed);

  void OnPositionUpdated();
  template <typename Cast>
  bool CastRay(const QuibRayCast& ray, QuibRayResult& result, const HistoryRecord& state, Cast cast) const;
  [[noreturn]] static void ThrowVelocityIsNan();

  float _mass = 0;
  float _invMass = 0;
  float _invInertia = 0;
  float _angle = 0;
  int _contUpdatesLeft = 0;
  Vector2 _contStep;
  Vector2 _contGoal;
  int _incarnation = 0;
  std::int64_t _id = 0;
};

}  // namespace kelpo
