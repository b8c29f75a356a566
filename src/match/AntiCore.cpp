#include "match/AntiCore.h"

#include "foundation/Rnd.h"
#include "foundation/Wrapping.h"
#include "match/PhysicsHelpers.h"
#include "physics/QuibWorld.h"

namespace kelpo {

AntiCore::AntiCore(int playerId) : World(playerId), _physics(CreatePhysicsWorld()) {
  const auto offer = [this](auto& service) {
    using T = std::remove_reference_t<decltype(service)>;
    Container.AddResolver<T>([&service](const Entity*) { return &service; });
  };
  offer(*this);
  offer(Container);
  offer(Dispatcher);
  offer(Domain);
  offer(LoopProvider);
  offer(*_physics);
  Container.AddResolver<Rnd>([this](const Entity* asking) { return CreateRnd(asking); });
}

AntiCore::~AntiCore() = default;

// In worlds with the same seed, an entity with the same id gets the same random numbers.
Rnd* AntiCore::CreateRnd(const Entity* asking) {
  const int seed = asking == nullptr ? 0 : WrapAdd(asking->Node->Id, Domain.RndSeed);
  return _generators.emplace_back(std::make_unique<Rnd>(seed)).get();
}

}  // namespace kelpo
