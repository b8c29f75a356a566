#include "physics/QuibWorld.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/LogManager.h"
#include "foundation/Pooled.h"

namespace kelpo {
namespace {

bool Notices(QuibBody& self, QuibBody& other) {
  return (self.NoticesDynamic || other.IsStatic()) &&
         (!self.CanTouchFilter || self.CanTouchFilter(self, other));
}

bool CanTouch(QuibBody& a, QuibBody& b) { return Notices(a, b) && Notices(b, a); }

QuibAABB BoxOf(const QuibRayCast& ray) {
  const Vector2 end = ray.Origin + ray.Direction * ray.Distance;
  return QuibAABB::FromCenter(ray.Origin, 0).Merged(QuibAABB::FromCenter(end, 0));
}

}  // namespace

// Shapes

QuibShape* QuibWorld::CreatePolygonWorldSpace(std::span<const Vector2> worldVertices) {
  QuibPolygon& polygon = _polygonPool.Allocate();
  polygon.InitializeFromWorldVertices(worldVertices);
  return &polygon;
}

QuibShape* QuibWorld::CreatePolygonBodySpace(std::span<const Vector2> bodyVertices) {
  QuibPolygon& polygon = _polygonPool.Allocate();
  polygon.InitializeFromBodyVertices(bodyVertices);
  return &polygon;
}

QuibShape* QuibWorld::CreateCircleWorldSpace(Vector2 worldSpaceOrigin, float radius) {
  QuibCircle& circle = _circlePool.Allocate();
  circle.InitializeFromWorldSpace(worldSpaceOrigin, radius);
  return &circle;
}

// Bodies

QuibBody* QuibWorld::CreateStaticBody(Vector2 position, const std::vector<QuibShape*>& shapes) {
  return Create(position, 0, shapes, true);
}

QuibBody* QuibWorld::CreateDynamicBody(Vector2 position, float radians,
                                       const std::vector<QuibShape*>& shapes) {
  return Create(position, radians, shapes, false);
}

QuibBody* QuibWorld::Create(Vector2 position, float radians, const std::vector<QuibShape*>& shapes,
                            bool isStatic) {
  QuibBody& body = _bodyPool.Allocate();
  try {
    body.Initialize(position, radians, shapes);
    if (!isStatic) body.MakeDynamic();
  } catch (...) {
    Free(body);
    throw;
  }
  AddToWorld(body);
  return &body;
}

void QuibWorld::DestroyBody(QuibBody* body) {
  if (!IsInThisWorld(body)) return;
  RemoveFromWorld(*body);
  Free(*body);
}

void QuibWorld::RemoveBody(QuibBody* body) {
  if (!IsInThisWorld(body)) return;
  RemoveFromWorld(*body);
  body->_linearVelocity = {};
}

void QuibWorld::AddBody(QuibBody* body, Vector2 position) {
  if (body->World() != nullptr || body->Shapes().empty()) {
    Error(LogOf<QuibWorld>(), "Assert Failed: only a body with shapes and without a world can be added");
    return;
  }
  body->SetPosition(position);
  AddToWorld(*body);
}

void QuibWorld::AddToWorld(QuibBody& body) {
  body._index = static_cast<int>(_bodies.size());
  _bodies.push_back(&body);
  _haveBodiesChanged = true;
  body._proxyId =
      body.IsStatic() ? _statics.AddBody(body, body.AABB()) : _dynamics.AddBody(body, body.AABB());
  body._id = _nextId++;
  body._world = this;
  body._history.Initialize(body.IsStatic() ? 0 : _historyLength);
  body._hasMoved = true;
  if (body.IsStatic()) WakeNear(body);
  if (OnAddBody) OnAddBody(body);
}

void QuibWorld::RemoveFromWorld(QuibBody& body) {
  if (OnRemoveBody) OnRemoveBody(body);
  QuibBody& last = *_bodies.back();
  _bodies[body._index] = &last;
  last._index = body._index;
  _bodies.pop_back();
  _haveBodiesChanged = true;

  if (body.IsStatic()) {
    _statics.RemoveBody(body._proxyId);
  } else if (QuibBody* moved = _dynamics.RemoveBody(body._proxyId)) {
    moved->_proxyId = body._proxyId;
  }
  if (std::exchange(body._isAwake, false)) std::erase(_woken, &body);
  body._world = nullptr;
}

void QuibWorld::Free(QuibBody& body) {
  for (QuibShape* shape : body.Shapes()) {
    if (shape->Type() == QuibShape::ShapeType::Circle) {
      _circlePool.Deallocate(static_cast<QuibCircle&>(*shape));
    } else {
      _polygonPool.Deallocate(static_cast<QuibPolygon&>(*shape));
    }
  }
  _bodyPool.Deallocate(body);
}

bool QuibWorld::IsInThisWorld(const QuibBody* body) const {
  if (body != nullptr && body->World() == this) return true;
  Error(LogOf<QuibWorld>(), "Assert Failed: the body isn't in this world");
  return false;
}

void QuibWorld::OnBodyMoved(QuibBody& body) {
  if (body.IsStatic()) {
    _statics.UpdateBody(body._proxyId, body.AABB());
    WakeNear(body);
  } else {
    _dynamics.UpdateBody(body._proxyId, body.AABB());
    if (_areMovesKnown) _moved.push_back(&body);
  }
}

void QuibWorld::Wake(QuibBody& body) {
  if (!std::exchange(body._isAwake, true)) _woken.push_back(&body);
}

void QuibWorld::WakeNear(QuibBody& body) {
  FindDynamics(body);
  for (QuibBody* near : _candidates) {
    if (body.IsStatic() || CanTouch(*near, body)) Wake(*near);
  }
}

const QuibWorld::BodyList& QuibWorld::DynamicBodies() {
  if (std::exchange(_haveBodiesChanged, false)) {
    _dynamicBodies.clear();
    std::copy_if(_bodies.begin(), _bodies.end(), std::back_inserter(_dynamicBodies),
                 [](const QuibBody* body) { return !body->IsStatic(); });
  }
  return _dynamicBodies;
}

// Steps

void QuibWorld::Update() {
  ForwardContinuousUpdate();
  StandardUpdate();
  RunTouches();
}

// Every small step of every sensor is followed by a collision check of the whole world. Meanwhile, nothing
// else moves or enables bodies: only the first check has to look at all of them.
void QuibWorld::ForwardContinuousUpdate() {
  const auto isMoving = [](const QuibBody* body) {
    return body->IsSensor && !body->IsSharedBody && body->IsEnabled;
  };
  _areMovesKnown = false;
  for (QuibBody* body : DynamicBodies()) {
    if (isMoving(body)) body->PrepareContinuousForward();
  }
  for (QuibBody* body : DynamicBodies()) {
    if (!isMoving(body)) continue;
    bool isGoingOn = true;
    while (isGoingOn) {
      isGoingOn = body->ContinuousForwardUpdate();
      Collide(true);
    }
  }
}

void QuibWorld::StandardUpdate() {
  for (QuibBody* body : DynamicBodies()) {
    if (!body->IsSensor && !body->IsSharedBody && body->IsEnabled) body->Integrate();
  }
  Collide(false);
}

void QuibWorld::Update(QuibBody* body, bool collideDynamic) {
  if (!IsInThisWorld(body)) return;
  if (body->IsStatic() || !body->IsSharedBody || !body->IsEnabled) {
    Warn(LogOf<QuibWorld>(), "Updating static or not shared body, doing nothing");
    return;
  }
  if (!body->IsSensor) {
    body->Integrate();
    CollideOne(*body, collideDynamic);
    RunTouches();
    return;
  }
  body->PrepareContinuousForward();
  const int incarnation = body->Incarnation();
  bool isGoingOn = true;
  while (isGoingOn) {
    isGoingOn = body->ContinuousForwardUpdate();
    CollideOne(*body, collideDynamic);
    RunTouches();
    // A touch callback may have destroyed, removed or disabled the body.
    isGoingOn &= body->Incarnation() == incarnation && body->World() == this && body->IsEnabled;
  }
}

void QuibWorld::Collide(bool isForwardContinuous) {
  _solver.Clear();
  for (QuibBody* body : FindBodiesToCheck(isForwardContinuous)) {
    CollideWithStatics(*body);

    // Checks each pair once, with the body that is earlier in the list.
    FindDynamics(*body);
    std::erase_if(_candidates, [&](const QuibBody* other) { return other->_index <= body->_index; });
    SortByIndex(_candidates);
    CollideWithCandidates(*body);
  }
  _solver.Solve(IterationCount);
}

// The bodies that need a check: those that touched another one the last time, those that have moved since
// then, and those near them. The others sleep, as they would touch nothing, like the last time. That includes
// most things that lie in an arena.
const QuibWorld::BodyList& QuibWorld::FindBodiesToCheck(bool isForwardContinuous) {
  const auto takesPart = [&](const QuibBody* body) {
    return body->IsEnabled && (!body->IsSensor || isForwardContinuous);
  };
  const BodyList& moved = _areMovesKnown && isForwardContinuous ? _moved : DynamicBodies();
  for (QuibBody* body : moved) {
    if (body->_hasMoved && body->IsEnabled) {
      Wake(*body);
      WakeNear(*body);
    }
    body->_hasMoved = !takesPart(body);
  }
  _moved.clear();
  _areMovesKnown = isForwardContinuous;

  _awake.clear();
  for (QuibBody* body : _woken) {
    body->_isAwake = false;
    if (!body->IsStatic() && takesPart(body)) _awake.push_back(body);
  }
  _woken.clear();
  SortByIndex(_awake);
  return _awake;
}

void QuibWorld::SortByIndex(BodyList& bodies) {
  std::sort(bodies.begin(), bodies.end(),
            [](const QuibBody* a, const QuibBody* b) { return a->_index < b->_index; });
}

void QuibWorld::CollideOne(QuibBody& body, bool collideDynamic) {
  _solver.Clear();
  CollideWithStatics(body);
  if (collideDynamic) {
    FindDynamics(body);
    CollideWithCandidates(body);
  }
  _solver.Solve(IterationCount);
}

void QuibWorld::CollideWithStatics(QuibBody& body) {
  _candidates.clear();
  _statics.QueryOverlap(body.AABB(), _candidates);
  CollideWithCandidates(body);
}

void QuibWorld::FindDynamics(const QuibBody& body) {
  _candidates.clear();
  if (body.NoticesDynamic) _dynamics.QueryOverlap(body.AABB(), _candidates);
}

void QuibWorld::CollideWithCandidates(QuibBody& body) {
  for (QuibBody* other : _candidates) {
    // Tests the box again for each candidate, as a static body may have pushed this one away.
    if (other == &body || !other->IsEnabled || !body.AABB().Intersect(other->AABB())) continue;
    if (!CanTouch(body, *other)) continue;
    for (const QuibShape* a : body.Shapes()) {
      for (const QuibShape* b : other->Shapes()) NarrowPhase(a, b);
    }
  }
}

void QuibWorld::NarrowPhase(const QuibShape* a, const QuibShape* b) {
  if (!a->AABB().Intersect(b->AABB())) return;
  if (b->Type() < a->Type()) std::swap(a, b);
  if (!Collision::FindContacts(*a, *b, _manifold)) return;

  QuibBody& bodyA = *a->Body();
  QuibBody& bodyB = *b->Body();
  Wake(bodyA);
  Wake(bodyB);
  QueueTouch(bodyA, bodyB);
  QueueTouch(bodyB, bodyA);
  if (!bodyA.CanCollide(bodyB) || !bodyB.CanCollide(bodyA)) return;

  _solver.Add(_manifold);
  if (bodyB.IsStatic()) {
    bodyA.PushOut(bodyB);
  } else if (bodyA.IsStatic()) {
    bodyB.PushOut(bodyA);
  }
}

void QuibWorld::QueueTouch(QuibBody& body, QuibBody& other) {
  if (body.OnTouching) _touches.push_back({&body, &other, body.Incarnation(), other.Incarnation()});
}

// A callback may move, destroy and create bodies, and even call Update for one of them.
void QuibWorld::RunTouches() {
  while (_nextTouch < _touches.size()) {
    const Touch touch = _touches[_nextTouch++];
    if (touch.Body->Incarnation() != touch.Incarnation) continue;
    if (touch.Other->Incarnation() != touch.OtherIncarnation) continue;
    const QuibBody::TouchCallback callback = touch.Body->OnTouching;  // copied, as it may destroy its body
    if (callback) callback(*touch.Body, *touch.Other);
  }
  _touches.clear();
  _nextTouch = 0;
}

// Queries

// Dynamic bodies that match now are in the box. Those that matched some ticks ago may be anywhere now, so all
// of them are tested.
template <typename Find, typename Visit>
void QuibWorld::Query(const QuibAABB& box, const QuibBodyFilter& filter, int ticksBehind, Find find,
                      Visit visit) {
  if (ticksBehind < 0) throw std::out_of_range("ticksBehind");
  Pooled<BodyList> candidates;
  find(*candidates);
  if (ticksBehind == 0) {
    _dynamics.QueryOverlap(box.Expanded(QuibConfig::AabbExtension), *candidates);
  } else {
    candidates->insert(candidates->end(), _dynamics.Bodies().begin(), _dynamics.Bodies().end());
  }
  for (QuibBody* body : *candidates) {
    if ((!filter || filter(*body)) && !visit(body)) return;
  }
}

const QuibWorld::BodyList& QuibWorld::QueryPoint(Vector2 point, const QuibBodyFilter& filter,
                                                 int ticksBehind) {
  _output.clear();
  Query(
      QuibAABB::FromCenter(point, 0), filter, ticksBehind,
      [&](BodyList& found) { _statics.QueryPoint(point, found); },
      [&](QuibBody* body) {
        if (body->QueryPoint(point, ticksBehind)) _output.push_back(body);
        return true;
      });
  return _output;
}

const QuibWorld::BodyList& QuibWorld::QueryCircle(Vector2 origin, float radius, const QuibBodyFilter& filter,
                                                  int ticksBehind) {
  _output.clear();
  Query(
      QuibAABB::FromCenter(origin, radius), filter, ticksBehind,
      [&](BodyList& found) { _statics.QueryCircle(origin, radius, found); },
      [&](QuibBody* body) {
        if (body->QueryCircle(origin, radius, ticksBehind)) _output.push_back(body);
        return true;
      });
  return _output;
}

const QuibWorld::BodyList& QuibWorld::RayCast(const QuibRayCast& ray, int maxCount,
                                              const QuibBodyFilter& filter, int ticksBehind) {
  _output.clear();
  Query(
      BoxOf(ray), filter, ticksBehind, [&](BodyList& found) { _statics.RayCast(ray, found); },
      [&](QuibBody* body) {
        QuibRayResult result;
        if (body->RayCast(ray, result, ticksBehind)) _output.push_back(body);
        return maxCount == -1 || static_cast<int>(_output.size()) < maxCount;
      });
  return _output;
}

bool QuibWorld::RayCastOne(const QuibRayCast& ray, QuibRayResult& result, const QuibBodyFilter& filter,
                           int ticksBehind) {
  Query(
      BoxOf(ray), filter, ticksBehind, [&](BodyList& found) { _statics.RayCast(ray, found); },
      [&](QuibBody* body) {
        body->RayCast(ray, result, ticksBehind);
        return !result.IsContained();
      });
  return result.IsValid();
}

bool QuibWorld::CircleCast(const QuibRayCast& ray, float radius, QuibRayResult& result,
                           const QuibBodyFilter& filter, int ticksBehind) {
  Query(
      BoxOf(ray).Expanded(radius), filter, ticksBehind,
      [&](BodyList& found) { _statics.CircleCast(ray, radius, found); },
      [&](QuibBody* body) {
        body->CircleCast(ray, radius, result, ticksBehind);
        return !result.IsContained();
      });
  return result.IsValid();
}

void QuibWorld::PerformExplosion(Vector2 origin, float radius, const QuibExplosionCallback& callback,
                                 const QuibBodyFilter& targetFilter, const QuibBodyFilter& occlusionFilter,
                                 int ticksBehind, int rayCount) {
  const auto near = [&](const QuibBodyFilter& filter) {
    const QuibAABB box = QuibAABB::FromCenter(origin, radius);
    BodyList bodies;
    Query(
        box, filter, ticksBehind, [&](BodyList& found) { _statics.QueryCircle(origin, radius, found); },
        [&](QuibBody* body) {
          if (body->QueryAABBOnly(box, ticksBehind)) bodies.push_back(body);
          return true;
        });
    return bodies;
  };
  const BodyList targets = near(targetFilter);
  const BodyList occluders = near(occlusionFilter);

  for (int i = 0; i < rayCount; ++i) {
    const QuibRayCast ray(origin, QuibMath::Polar(i * 6.2831855f / rayCount), radius);
    QuibRayResult shade;
    for (const QuibBody* occluder : occluders) {
      occluder->RayCast(ray, shade, ticksBehind);
      if (shade.IsContained()) break;
    }
    for (const QuibBody* target : targets) {
      QuibRayResult hit;
      if (!target->RayCast(ray, hit, ticksBehind)) continue;
      if (shade.IsValid() && hit.Distance >= shade.Distance + QuibConfig::ExplosionOccluderSlop) continue;
      callback(ray, hit, 1.0f / rayCount);
    }
  }
}

}  // namespace kelpo
