#include "resources/Notifier.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/LogManager.h"

namespace kelpo {

// Goes backwards, as a listener may remove itself or those that were called already, or end the notifier.
template <typename... Arguments>
void Notifier::Call(const Listeners<Arguments...>& listeners,
                    const std::type_identity_t<Arguments>&... arguments) {
  for (std::size_t i = listeners.size(); i-- > 0;) {
    if (i >= listeners.size()) continue;
    const auto call = listeners[i].Call;
    try {
      call(arguments...);
    } catch (const std::exception& error) {
      Error(LogOf<Notifier>(), "Error on the lister's side", error);
    }
  }
}

void Notifier::ProgressChanged(float progress) {
  if (progress == _lastReportedProgress) return;
  const auto self = shared_from_this();
  _lastReportedProgress = progress;
  Listeners<float> newestFirst = _onProgressChanged;
  std::ranges::reverse(newestFirst);
  Call(newestFirst, progress);
}

void Notifier::Success(const Value& asset) {
  const auto self = shared_from_this();
  ProgressChanged(1);
  if (_isDisposed) return;
  _hasSucceeded = true;
  Call(_onSuccess, asset);
  Call(_onSuccessNoObject);
  Dispose();
}

void Notifier::Fail() {
  const auto self = shared_from_this();
  ProgressChanged(1);
  Call(_onFail);
  Dispose();
}

template <typename List, typename Action>
Notifier& Notifier::Add(List& listeners, Action& action) {
  if (action && !_isDisposed) listeners.push_back({std::move(action)});
  return *this;
}

Notifier& Notifier::OnProgressChange(std::function<void(float)> action) {
  return Add(_onProgressChanged, action);
}
Notifier& Notifier::OnSuccess(std::function<void()> action) { return Add(_onSuccessNoObject, action); }
Notifier& Notifier::OnSuccess(std::function<void(const Value&)> action) { return Add(_onSuccess, action); }
Notifier& Notifier::OnFail(std::function<void()> action) { return Add(_onFail, action); }
Notifier& Notifier::OnDisposed(std::function<void()> action) { return Add(_onDisposed, action); }

Disposable Notifier::Hold(std::function<void()> release) {
  return Disposable::Of([self = shared_from_this(), release = std::move(release)] {
    self->HasSucceeded() ? release() : self->Dispose();
  });
}

void Notifier::Subscribe(const std::shared_ptr<Notifier>& other) {
  const auto refuse = [](const char* reason) { Error(LogOf<Notifier>(), reason); };
  if (other == nullptr || other->IsDisposed()) return refuse("Trying to subscribe to disposed notifier!");
  if (other.get() == this) return refuse("It's not allowed to subscribe to itself!");
  const auto isOther = [&other](const auto& listener) { return listener.Chained == other.get(); };
  if (std::ranges::any_of(_onFail, isOther))
    return refuse("Trying to subscribe the same notifier more than one time");

  _onSuccess.push_back({[other](const Value& asset) { other->Success(asset); }, other.get()});
  _onFail.push_back({[other] { other->Fail(); }, other.get()});
  _onProgressChanged.push_back({[other](float progress) { other->ProgressChanged(progress); }, other.get()});
  other->OnDisposed([weak = weak_from_this(), subscriber = other.get()] {
    if (const auto self = weak.lock()) self->Unsubscribe(subscriber);
  });
  other->ProgressChanged(_lastReportedProgress);
}

void Notifier::Unsubscribe(const Notifier* other) {
  const auto isOther = [other](const auto& listener) { return listener.Chained == other; };
  std::erase_if(_onSuccess, isOther);
  std::erase_if(_onFail, isOther);
  std::erase_if(_onProgressChanged, isOther);
}

void Notifier::Dispose() {
  if (std::exchange(_isDisposed, true)) return;
  const auto self = shared_from_this();
  ForgetListeners();
  Call(_onDisposed);
  _onDisposed.clear();
}

void Notifier::ForgetListeners() {
  _onSuccess.clear();
  _onSuccessNoObject.clear();
  _onFail.clear();
  _onProgressChanged.clear();
}

void Notifier::Reset() {
  ForgetListeners();
  _onDisposed.clear();
  _lastReportedProgress = -1;
  _isDisposed = _hasSucceeded = false;
}

std::shared_ptr<Notifier> NotifierPool::GetNotifier() {
  return {_pool->GetObject().release(), [home = std::weak_ptr(_pool)](Notifier* notifier) {
            std::unique_ptr<Notifier> idle(notifier);
            idle->Reset();
            if (const auto pool = home.lock()) pool->PutObject(std::move(idle));
          }};
}

std::shared_ptr<Notifier> NotifierPool::GetNotifier(CompositeDisposable& owner) {
  const auto notifier = GetNotifier();
  Disposable::Of([weak = std::weak_ptr(notifier)] {
    if (const auto waiting = weak.lock()) waiting->Dispose();
  }).AddTo(owner);
  return notifier;
}

}  // namespace kelpo
