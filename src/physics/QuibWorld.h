#pragma once

#include <functional>
#include <span>
#include <vector>

#include "physics/Collision.h"
#include "physics/ContactSolver.h"
#include "physics/NaiveBroadphase.h"
#include "physics/QuibBody.h"
#include "physics/QuibCircle.h"
#include "physics/QuibConfig.h"
#include "physics/QuibPolygon.h"
#include "physics/QuibPool.h"
#include "physics/TreeBroadphase.h"

namespace kelpo {

using QuibBodyFilter = std::function<bool(const QuibBody& body)>;  // true: included; empty: includes all
using QuibExplosionCallback =
    std::function<void(const QuibRayCast& ray, const QuibRayResult& result, float rayWeight)>;

// Moves bodies and handles their collisions. It owns all bodies and shapes, and keeps the memory of destroyed
// ones to use it again. Client and server run the same steps in the same order, and must get the same results
// to the last bit.
class QuibWorld {
 public:
  QuibWorld(int historyLength, float damping) : _historyLength(historyLength), _damping(damping) {}
  QuibWorld(const QuibWorld&) = delete;
  QuibWorld& operator=(const QuibWorld&) = delete;

  float DeltaTime = QuibConfig::DefaultDeltaTime;  // the length of a step, in seconds
  int IterationCount = QuibConfig::DefaultIterationCount;
  std::function<void(QuibBody& body)> OnAddBody;
  std::function<void(QuibBody& body)> OnRemoveBody;

  float Damping() const { return _damping; }
  int HistoryLength() const { return _historyLength; }  // states that each dynamic body remembers
  const std::vector<QuibBody*>& Bodies() const { return _bodies; }

  // Shapes for a new body. Polygons are convex, their points run clockwise.
  QuibShape* CreatePolygonWorldSpace(std::span<const Vector2> worldVertices);
  QuibShape* CreatePolygonBodySpace(std::span<const Vector2> bodyVertices);
  QuibShape* CreateCircleWorldSpace(Vector2 worldSpaceOrigin, float radius);

  QuibBody* CreateStaticBody(Vector2 position, const std::vector<QuibShape*>& shapes);
  QuibBody* CreateDynamicBody(Vector2 position, float radians, const std::vector<QuibShape*>& shapes);
  void DestroyBody(QuibBody* body);

  // RemoveBody takes a body out of the world without destroying it; AddBody puts it back.
  void RemoveBody(QuibBody* body);
  void AddBody(QuibBody* body, Vector2 position);

  // Steps all bodies except the shared ones.
  void Update();
  // Steps one shared body. It collides with static bodies and, if `collideDynamic`, with dynamic ones.
  void Update(QuibBody* body, bool collideDynamic);

  // Static bodies come first; the results aren't sorted by distance. The world owns the returned list, which
  // is valid until the next query.
  using BodyList = std::vector<QuibBody*>;
  const BodyList& QueryPoint(Vector2 point, const QuibBodyFilter& filter = {}, int ticksBehind = 0);
  const BodyList& QueryCircle(Vector2 origin, float radius, const QuibBodyFilter& filter = {},
                              int ticksBehind = 0);
  // At most `maxCount` of the bodies that the ray hits; -1 for all.
  const BodyList& RayCast(const QuibRayCast& ray, int maxCount = -1, const QuibBodyFilter& filter = {},
                          int ticksBehind = 0);

  // Find the nearest hit; return false if there is none.
  bool RayCastOne(const QuibRayCast& ray, QuibRayResult& result, const QuibBodyFilter& filter = {},
                  int ticksBehind = 0);
  bool CircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result,
                  const QuibBodyFilter& filter = {}, int ticksBehind = 0);

  // Casts `rayCount` rays in all directions, and reports each hit on a target that no occluder hides.
  void PerformExplosion(Vector2 origin, float radius, const QuibExplosionCallback& callback,
                        const QuibBodyFilter& targetFilter, const QuibBodyFilter& occlusionFilter,
                        int ticksBehind, int rayCount);

  // Filters that leave out nothing, everything, all static bodies, all dynamic ones, or a single one.
  static bool FilterNone(const QuibBody&) { return true; }
  static bool FilterAll(const QuibBody&) { return false; }
  static bool FilterStatic(const QuibBody& body) { return !body.IsStatic(); }
  static bool FilterDynamic(const QuibBody& body) { return body.IsStatic(); }
  static QuibBodyFilter FilterExcept(const QuibBody* exception) {
    return [exception](const QuibBody& body) { return &body != exception; };
  }

 private:
  friend class QuibBody;

  // A touch callback to call after all collisions are handled, unless one of the bodies is destroyed before.
  struct Touch {
    QuibBody* Body;
    QuibBody* Other;
    int Incarnation;
    int OtherIncarnation;
  };

  QuibBody* Create(Vector2 position, float radians, const std::vector<QuibShape*>& shapes, bool isStatic);
  void AddToWorld(QuibBody& body);
  void RemoveFromWorld(QuibBody& body);
  void Free(QuibBody& body);
  bool IsInThisWorld(const QuibBody* body) const;
  void OnBodyMoved(QuibBody& body);

  const BodyList& DynamicBodies();
  void ForwardContinuousUpdate();
  void StandardUpdate();
  void Wake(QuibBody& body);  // for the next collision check
  void WakeNear(QuibBody& body);
  void Collide(bool isForwardContinuous);
  const BodyList& FindBodiesToCheck(bool isForwardContinuous);
  static void SortByIndex(BodyList& bodies);
  void CollideOne(QuibBody& body, bool collideDynamic);
  void CollideWithStatics(QuibBody& body);
  void FindDynamics(const QuibBody& body);
  void CollideWithCandidates(QuibBody& body);
  void NarrowPhase(const QuibShape* a, const QuibShape* b);
  void QueueTouch(QuibBody& body, QuibBody& other);
  void RunTouches();

  template <typename Find, typename Visit>
  void Query(const QuibAABB& box, const QuibBodyFilter& filter, int ticksBehind, Find find, Visit visit);

  const int _historyLength;
  const float _damping;
  std::int64_t _nextId = 0;

  QuibPool<QuibBody> _bodyPool;
  QuibPool<QuibCircle> _circlePool;
  QuibPool<QuibPolygon> _polygonPool;

  BodyList _bodies;         // removing a body puts the last one in its place
  BodyList _dynamicBodies;  // in the same order
  bool _haveBodiesChanged = false;
  TreeBroadphase _statics;
  NaiveBroadphase _dynamics;

  BodyList _candidates;  // of the current collision check
  BodyList _awake;       // the bodies that it checks
  BodyList _woken;       // those that the next one will check, if they still take part then
  BodyList _moved;       // the bodies that were moved since the last check, if _areMovesKnown
  bool _areMovesKnown = false;
  BodyList _output;
  Manifold _manifold;
  ContactSolver _solver;
  std::vector<Touch> _touches;
  std::size_t _nextTouch = 0;
};

}  // namespace kelpo
