#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "client/contexts/ContextBase.h"
#include "foundation/TypeRegistry.h"

namespace kelpo {

// A class of contexts: how one is made, and which others must be ready before it.
struct ContextType {
  const TypeDescriptor* Type;
  std::vector<const TypeDescriptor*> Dependencies;
  std::unique_ptr<ContextBase> (*Make)(GameController& client);

  template <typename TContext>
  static ContextType Of() {
    ContextType type{&TypeOf<TContext>(), {}, [](GameController& client) -> std::unique_ptr<ContextBase> {
                       return std::make_unique<TContext>(client);
                     }};
    if constexpr (requires { typename TContext::Dependencies; }) {
      for (const ContextType& other : TContext::Dependencies::List()) type.Dependencies.push_back(other.Type);
    }
    return type;
  }
};

template <typename... TContexts>
struct ContextTypes {
  static std::vector<ContextType> List() { return {ContextType::Of<TContexts>()...}; }
};

// The contexts of one room.
class ContextsManager {
 public:
  explicit ContextsManager(GameController& client);
  ~ContextsManager() { DisposeContexts(); }

  // Replaces all contexts by new ones. They are initialized one after the other, dependencies first; `done`
  // is called when all are ready, in the next frame at the earliest. Throws if a dependency is missing.
  void CreateContexts(const std::vector<ContextType>& types, std::function<void()> done);
  void DisposeContexts();

  // Null when there is none, or when it isn't ready.
  template <typename TContext>
  TContext* Find() const {
    for (const auto& context : _contexts) {
      auto* found = dynamic_cast<TContext*>(context.get());
      if (found != nullptr && found->IsInitialized) return found;
    }
    return nullptr;
  }

 private:
  Coroutine InitializeContexts(std::vector<ContextType> types, std::function<void()> done);

  GameController& _client;
  const std::uint64_t _coroutineTag;
  std::vector<std::unique_ptr<ContextBase>> _contexts;  // the last one may still be starting
};

}  // namespace kelpo
