#include "client/contexts/ContextsManager.h"

#include "client/login/GameController.h"
#include "foundation/LogManager.h"
#include "foundation/TopologicalSort.h"

namespace kelpo {

ContextsManager::ContextsManager(GameController& client)
    : _client(client), _coroutineTag(client.Services.Routines.NewCoroutineTag()) {}

void ContextsManager::CreateContexts(const std::vector<ContextType>& types, std::function<void()> done) {
  DisposeContexts();
  std::vector<const TypeDescriptor*> nodes;
  std::vector<std::pair<const TypeDescriptor*, const TypeDescriptor*>> edges;
  for (const ContextType& type : types) {
    nodes.push_back(type.Type);
    for (const TypeDescriptor* other : type.Dependencies) edges.emplace_back(other, type.Type);
  }
  std::vector<ContextType> ordered;
  for (const TypeDescriptor* next :
       TopologicalSort(nodes, edges, [](const auto* type) { return std::string(type->Name()); })) {
    ordered.push_back(*std::ranges::find(types, next, &ContextType::Type));
  }
  Info(LogOf<ContextsManager>(), "Initialize contexts...");
  _client.Services.Routines.RunCoroutine(InitializeContexts(std::move(ordered), std::move(done)),
                                         _coroutineTag);
}

Coroutine ContextsManager::InitializeContexts(std::vector<ContextType> types, std::function<void()> done) {
  co_yield 0;
  ICoroutineManager& routines = _client.Services.Routines;
  for (const ContextType& type : types) {
    const std::string name(type.Type->Name());
    ContextBase& context = *_contexts.emplace_back(type.Make(_client));
    Trace(LogOf<ContextsManager>(), "Context init coroutine started: " + name);
    std::shared_ptr<CoroutineProcess> start;
    try {
      start = routines.RunCoroutine(context.Initialize(), _coroutineTag);
    } catch (const std::exception& error) {
      Error(LogOf<ContextsManager>(), "Context " + name + " failed to initialize.", error);
    }
    Trace(LogOf<ContextsManager>(), "Wait for context init: " + name);
    co_yield routines.WaitForCoroutine(start);
    context.OnInitialized();
    Trace(LogOf<ContextsManager>(), "Context init is completed: " + name);
  }
  done();
}

void ContextsManager::DisposeContexts() {
  _client.Services.Routines.KillCoroutines(_coroutineTag);
  for (const auto& context : _contexts) context->Dispose();
}

}  // namespace kelpo
