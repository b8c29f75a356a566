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

// A rigid body that never turns by itself: some shapes, a position and a velocity. Worlds create and destroy
// bodies, and use the same one again later; its Incarnation tells the lives apart.
class QuibBody {
 public:
  using CollisionFilter = std::function<bool(QuibBody& self, QuibBody& other)>;
  using TouchCallback = std::function<void(QuibBody& self, QuibBody& touched)>;

  // Set by the game, back to this when the body is destroyed. Filters run amid a step: they only answer, and
  // always say the same of the same two bodies, as those that lie still aren't asked again.
  bool IsEnabled = true;      // a disabled body is frozen and intangible
  bool IsSensor = false;      // moves in small steps and touches everything on its way
  bool IsSharedBody = false;  // moved only by QuibWorld::Update(body), not by the step of the world
  bool CollideWithStatic = true;
  bool CollideWithDynamic = true;
  bool NoticesDynamic = true;  // a filter could say the same, but would be asked about each of them
  bool SendDebugInfo = false;
  Object* UserData = nullptr;        // the game object that the body belongs to
  CollisionFilter CanTouchFilter;    // whom it notices at all; none: everybody
  CollisionFilter CanCollideFilter;  // whom it can't pass through; none: everybody
  TouchCallback OnTouching;          // called once the collision work is done, so it may destroy any body
  std::string UserDebugInfo = "NONE";

  // The static body that last pushed this one, and whether one did since this was last asked.
  Object* NearestStaticUserObject = nullptr;
  Vector2 NearestStaticNormal;
  bool NearWithStatic() { return std::exchange(_nearWithStatic, false); }

  QuibBody() = default;
  QuibBody(const QuibBody&) = delete;
  QuibBody& operator=(const QuibBody&) = delete;

  void Enable() { IsEnabled = true; }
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
  float InvMass() const { return _invMass; }  // 0 for static bodies, like the next
  float InvInertia() const { return _invInertia; }

  bool CanCollide(QuibBody& other);

  // The state before the latest integrations; 0 is the present.
  const HistoryRecord& GetState(int ticksBehind) const;
  bool TryGetSpace(int ticksBehind, Vector2& position, Vector2& facing) const;

  // Queries in the world, now or some ticks ago.
  bool QueryAABBOnly(const QuibAABB& worldBounds, int ticksBehind = 0) const;
  bool QueryPoint(Vector2 point, int ticksBehind = 0) const;
  bool QueryCircle(Vector2 origin, float radius, int ticksBehind = 0) const;
  // True when `result` holds a hit afterwards, even an earlier one.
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
  void MakeDynamic();  // it weighs what its shapes weigh
  void Reset();

  // The step of a body that isn't a sensor.
  void Integrate();

  // The steps of a sensor: prepare once, then update until it says false.
  void PrepareContinuousForward();
  bool ContinuousForwardUpdate();

  // Straight out of a static body that it overlaps.
  void PushOut(const QuibBody& fixed);

  void OnPositionUpdated();
  template <typename Cast>
  bool CastRay(const QuibRayCast& ray, QuibRayResult& result, const HistoryRecord& state, Cast cast) const;
  [[noreturn]] static void ThrowVelocityIsNan();

  HistoryRecord _state;
  Vector2 _linearVelocity;
  float _mass = 0;
  float _invMass = 0;
  float _invInertia = 0;
  float _angle = 0;
  bool _isStatic = true;
  bool _nearWithStatic = false;
  bool _hasMoved = true;  // since the last collisions of the world, or it took no part in them
  bool _isAwake = false;  // looks around in the next ones
  bool _collideContinuousApplied = false;  // a static body pushed it during this step
  int _contUpdatesLeft = 0;
  Vector2 _contStep;
  Vector2 _contGoal;

  QuibWorld* _world = nullptr;
  int _index = -1;    // in the world's list of bodies
  int _proxyId = -1;  // in its broad phase
  int _incarnation = 0;
  std::int64_t _id = 0;
  std::vector<QuibShape*> _shapes;
  HistoryBuffer _history;
};

}  // namespace kelpo
