#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

namespace kelpo {

class CompositeDisposable;

// Something that others can end: a view model, a load in progress, a subscription.
class IDisposable {
 public:
  virtual ~IDisposable() = default;
  virtual void Dispose() = 0;
};

// A shared handle to an IDisposable. Copies refer to the same one.
class Disposable {
 public:
  Disposable() = default;

  template <std::derived_from<IDisposable> T>
  Disposable(std::shared_ptr<T> target) : _target(std::move(target)) {}  // NOLINT

  // Calls `end` once: when disposed, or else when the last copy is destroyed.
  static Disposable Of(std::function<void()> end);

  // Defined in the .cpp file to compile faster, as screens use thousands of these.
  Disposable(const Disposable&);
  Disposable(Disposable&&) noexcept;
  Disposable& operator=(const Disposable&);
  Disposable& operator=(Disposable&&) noexcept;
  ~Disposable();

  void Dispose() const;

  // Adds this to `owner`, which disposes it with its other items. Returns itself, for callers that want to
  // dispose it earlier.
  const Disposable& AddTo(CompositeDisposable& owner) const;

  explicit operator bool() const { return _target != nullptr; }
  friend bool operator==(const Disposable&, const Disposable&) = default;

 private:
  std::shared_ptr<IDisposable> _target;
};

}  // namespace kelpo
