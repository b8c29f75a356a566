#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/ObjectPool.h"
#include "foundation/TypeName.h"
#include "foundation/Value.h"
#include "reactive/CompositeDisposable.h"

namespace kelpo {

// Reports the progress and the result of one load. The caller passes it with the request, the loader reports
// through it, and any number of listeners can be added:
//
//     notifier->OnProgressChange(show).OnSuccess<SpriteAtlas>(take).OnFail(giveUp);
//
// The first success or failure ends it: it forgets its listeners and ignores later reports. Disposing it
// earlier means not to wait any longer. Exceptions of listeners are logged. For the main thread only.
class Notifier final : public IDisposable, public std::enable_shared_from_this<Notifier> {
 public:
  std::uint64_t Id() const { return _id; }
  bool IsDisposed() const { return _isDisposed; }
  bool HasSucceeded() const { return _hasSucceeded; }

  void ProgressChanged(float progress);  // 0 to 1; equal values are passed on once
  void Success(const Value& asset);      // a std::shared_ptr, or empty
  void EmptySuccess() { Success({}); }
  void Fail();

  // Listeners for progress are called in the order in which they were added; those for success and failure in
  // reverse order, and those that take the asset before the others. A listener that is added after the end is
  // never called.
  Notifier& OnProgressChange(std::function<void(float)> action);
  Notifier& OnSuccess(std::function<void()> action);
  Notifier& OnSuccess(std::function<void(const Value&)> action);
  template <typename T>
  Notifier& OnSuccess(std::function<void(const std::shared_ptr<T>&)> action) {
    return OnSuccess([action = std::move(action)](const Value& asset) { action(As<T>(asset)); });
  }
  Notifier& OnFail(std::function<void()> action);
  Notifier& OnDisposed(std::function<void()> action);

  // For callers that hold the asset. Disposing the result calls `release` if the load has succeeded, and
  // otherwise stops waiting.
  Disposable Hold(std::function<void()> release);

  // Passes everything that is reported on to the other notifier.
  void Subscribe(const std::shared_ptr<Notifier>& other);

  void Dispose() override;
  void Reset();  // ready for another load

  // The asset as a T; throws if it has another type.
  template <typename T>
  static std::shared_ptr<T> As(const Value& asset) {
    if (asset.IsEmpty()) return nullptr;
    if (const auto* typed = asset.If<std::shared_ptr<T>>()) return *typed;
    throw std::runtime_error("Object has not expected type: Type: " + TypeName(asset.Type()) +
                             " Expected: " + TypeName(typeid(std::shared_ptr<T>)));
  }

 private:
  template <typename... Arguments>
  struct Listener {
    std::function<void(Arguments...)> Call;
    const Notifier* Chained = nullptr;  // the notifier to which it passes reports on, if any
  };
  template <typename... Arguments>
  using Listeners = std::vector<Listener<Arguments...>>;

  template <typename... Arguments>
  static void Call(const Listeners<Arguments...>& listeners,
                   const std::type_identity_t<Arguments>&... arguments);
  template <typename List, typename Action>
  Notifier& Add(List& listeners, Action& action);
  void Unsubscribe(const Notifier* other);
  void ForgetListeners();

  static inline std::uint64_t _count = 0;

  const std::uint64_t _id = ++_count;
  bool _isDisposed = false;
  bool _hasSucceeded = false;
  float _lastReportedProgress = -1;  // none yet
  Listeners<float> _onProgressChanged;
  Listeners<const Value&> _onSuccess;
  Listeners<> _onSuccessNoObject, _onFail, _onDisposed;
};

// A pool of notifiers, whose lists keep their memory. A notifier returns to it when nobody holds it any more.
class NotifierPool {
 public:
  std::shared_ptr<Notifier> GetNotifier();
  std::shared_ptr<Notifier> GetNotifier(CompositeDisposable& owner);  // disposed together with its owner

 private:
  using Pool = ObjectPool<std::unique_ptr<Notifier>>;
  std::shared_ptr<Pool> _pool = std::make_shared<Pool>(std::make_unique<Notifier>);
};

}  // namespace kelpo
