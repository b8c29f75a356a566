#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

namespace kelpo {

class CompositeDisposable;

// What somebody else may end: a view model, a loading in progress, a subscription.
class IDisposable {
 public:
  virtual ~IDisposable() = default;
  virtual void Dispose() = 0;
};

// Holds something that is to end. Copies hold the same thing.
class Disposable {
 public:
  Disposable() = default;

  template <std::derived_from<IDisposable> T>
  Disposable(std::shared_ptr<T> target) : _target(std::move(target)) {}  // NOLINT: it is one

  // Calls this once: when disposed, or else when the last copy goes.
  static Disposable Of(std::function<void()> end);

  // Written out elsewhere: screens hold thousands, and should compile fast.
  Disposable(const Disposable&);
  Disposable(Disposable&&) noexcept;
  Disposable& operator=(const Disposable&);
  Disposable& operator=(Disposable&&) noexcept;
  ~Disposable();

  void Dispose() const;

  // Ends with its new owner. Returns itself, for whoever wants to end it earlier.
  const Disposable& AddTo(CompositeDisposable& owner) const;

  explicit operator bool() const { return _target != nullptr; }
  friend bool operator==(const Disposable&, const Disposable&) = default;

 private:
  std::shared_ptr<IDisposable> _target;
};

}  // namespace kelpo
