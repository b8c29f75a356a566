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

// The handle of one load. Whoever asks for something gives it along; whoever does the work reports through
// it; and any number of listeners hear of it:
//
//     notifier->OnProgressChange(show).OnSuccess<SpriteAtlas>(take).OnFail(giveUp);
//
// The first success or failure ends it: it forgets its listeners, and whatever is reported later reaches
// nobody. To dispose it earlier is to give up waiting. What a listener throws is logged. For the main thread.
class Notifier final : public IDisposable, public std::enable_shared_from_this<Notifier> {
 public:
  std::uint64_t Id() const { return _id; }
  bool IsDisposed() const { return _isDisposed; }
  bool HasSucceeded() const { return _hasSucceeded; }

  void ProgressChanged(float progress);  // 0 to 1; equal values are passed on once
  void Success(const Value& asset);      // a std::shared_ptr, or empty
  void EmptySuccess() { Success({}); }
  void Fail();

  // Progress is told in the order in which they came, the end from the last one to the first: to all who want
  // the asset, then to the others. Who comes after the end hears nothing.
  Notifier& OnProgressChange(std::function<void(float)> action);
  Notifier& OnSuccess(std::function<void()> action);
  Notifier& OnSuccess(std::function<void(const Value&)> action);
  template <typename T>
  Notifier& OnSuccess(std::function<void(const std::shared_ptr<T>&)> action) {
    return OnSuccess([action = std::move(action)](const Value& asset) { action(As<T>(asset)); });
  }
  Notifier& OnFail(std::function<void()> action);
  Notifier& OnDisposed(std::function<void()> action);

  // For who wants to hold what he gets: the result gives up waiting or, after the success, calls this.
  Disposable Hold(std::function<void()> release);

  // The other one is told all that this one is.
  void Subscribe(const std::shared_ptr<Notifier>& other);

  void Dispose() override;
  void Reset();  // ready for another load

  // The asset as it was asked for; an error when it's something else.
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
    const Notifier* Chained = nullptr;  // whom it tells, if that is another notifier
  };
  template <typename... Arguments>
  using Listeners = std::vector<Listener<Arguments...>>;

  template <typename... Arguments>
  static void Tell(const Listeners<Arguments...>& listeners,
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

// Notifiers to be used again: their lists keep their memory. One comes back when nobody holds it any more.
class NotifierPool {
 public:
  std::shared_ptr<Notifier> GetNotifier();
  std::shared_ptr<Notifier> GetNotifier(CompositeDisposable& owner);  // who gives up when he ends

 private:
  using Pool = ObjectPool<std::unique_ptr<Notifier>>;
  std::shared_ptr<Pool> _pool = std::make_shared<Pool>(std::make_unique<Notifier>);
};

}  // namespace kelpo
