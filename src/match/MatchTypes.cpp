#include "match/MatchTypes.h"

#include "entities/WireName.h"
#include "match/Actor.h"
#include "match/BodyAspect.h"
#include "match/NamedTimers.h"
#include "match/PhysicsBodyToDebug.h"
#include "match/PhysicsWorld.h"
#include "match/SharedBodyAspect.h"
#include "match/Timer.h"
#include "replication/WireForms.h"
#include "replication/WireTable.h"

namespace kelpo {

void RegisterMatchTypes() {
  RegisterWireTable();
  TypeRegistry& types = Types();
  types.Add<Entity>("Brantix.ActiveNode.Entity");

  types.Add<TimersService>("KelpoLogic.TimersService");
  types.Add<Timer>("KelpoLogic.Timer");
  types.Add<NamedTimers>("KelpoLogic.NamedTimers");

  types.Add<Actor>("KelpoLogic.Models.Match.Actors.Actor");
  types.Add<BodyAspect>("KelpoLogic.Models.Match.Actors.BodyAspect");
  types.Add<SharedBodyAspect>("KelpoLogic.PredictionDependent.SharedBodyAspect");

  types.Add<PhysicsWorld>("KelpoLogic.Models.Match.PhysicsWorld");
  types.Add<PhysicsBodyToDebug>("KelpoLogic.Models.Match.PhysicsBodyToDebug");
  AddGenericTypes<MList<PhysicsBodyToDebug::Shape>, MDictionary<std::int64_t, PhysicsBodyToDebug*>,
                  ModelPool<PhysicsBodyToDebug>>();
  AddWireForms<PhysicsBodyToDebug::Shape>();
}

}  // namespace kelpo
