#include "match/PhysicsWorld.h"

#include <set>

#include "match/PhysicsBodyToDebug.h"
#include "physics/QuibWorld.h"

namespace kelpo {

void PhysicsWorld::Step() { World->Update(); }

void PhysicsWorld::ProcessDebugBodies() {
  if (DebugBodiesPool == nullptr) DebugBodiesPool = &Create<ModelPool<PhysicsBodyToDebug>>();

  std::set<std::int64_t> shown;
  for (const QuibBody* body : World->Bodies()) {
    if (!body->IsEnabled || !body->SendDebugInfo) continue;
    shown.insert(body->Id());
    Show(*body);
  }
  for (const std::int64_t id : DebugBodies->Keys()) {
    if (shown.contains(id)) continue;
    DebugBodiesPool->Return(*(*DebugBodies)[id]);
    DebugBodies->Remove(id);
  }
}

void PhysicsWorld::Show(const QuibBody& body) {
  PhysicsBodyToDebug* copy = nullptr;
  if (!DebugBodies->TryGetValue(body.Id(), copy)) {
    copy = &DebugBodiesPool->GetOrCreate([&](PhysicsBodyToDebug& it) {
      it.Id = body.Id();
      it.IsStatic = body.IsStatic();
    });
    DebugBodies->Add(body.Id(), copy);
  }
  copy->DebugInfo = body.UserDebugInfo;
  if (!copy->Shapes->IsEmpty() && copy->Position == body.Position()) return;

  copy->Position = body.Position();
  copy->Shapes->Clear();
  for (const QuibShape* shape : body.Shapes()) {
    if (shape->Type() == QuibShape::ShapeType::Circle) {
      const auto& circle = static_cast<const QuibCircle&>(*shape);
      copy->Shapes->Add({{circle.Origin(), {circle.Radius(), 0}}, true});
    } else {
      const auto vertices = static_cast<const QuibPolygon&>(*shape).Vertices();
      copy->Shapes->Add({{vertices.begin(), vertices.end()}, false});
    }
  }
}

}  // namespace kelpo
