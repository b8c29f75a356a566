#include "match/level/Obstacle.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/ObstacleDef.h"
#include "match/SharedBodyAspect.h"
#include "match/enemies/NavAspect.h"

namespace kelpo {

const ObstacleDef& Obstacle::ObstacleDef() const {
  return BaseDataFacade::Instance().ObstacleDefs[ObstacleDefId];
}

Polygon Obstacle::Polygon() const {
  class Polygon outline = *ObstacleDef().Polygon;
  for (Vector2& point : outline.Points) point = Vector2::Rotate(point * Scale(), Rotation);
  if (Scale->x * Scale->y < 0) std::ranges::reverse(outline.Points);  // mirrored: keep it clockwise
  return outline;
}

void Obstacle::OnStart() {
  const class Polygon outline = Polygon();
  NavAspect->InitializeStatic(outline, Position);
  SharedBodyAspect->Initialize(true, Position, outline);
}

void Obstacle::OnFinish() {
  NavAspect->Dispose();
  SharedBodyAspect->Finish();
}

void Obstacle::OnStartClient() { SharedBodyAspect->InitializeClient(true, Position, Polygon()); }

void Obstacle::OnFinishClient() { SharedBodyAspect->FinishClient(); }

}  // namespace kelpo
