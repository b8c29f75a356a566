#include "reactive/Disposable.h"

#include <stdexcept>

#include "reactive/CompositeDisposable.h"

namespace kelpo {

namespace {

class DisposeAction final : public IDisposable {
 public:
  explicit DisposeAction(std::function<void()> end) : _end(std::move(end)) {}
  ~DisposeAction() override { DisposeAction::Dispose(); }

  void Dispose() override {
    if (const auto end = std::exchange(_end, nullptr)) end();
  }

 private:
  std::function<void()> _end;
};

}  // namespace

Disposable Disposable::Of(std::function<void()> end) {
  return std::make_shared<DisposeAction>(std::move(end));
}

Disposable::Disposable(const Disposable&) = default;
Disposable::Disposable(Disposable&&) noexcept = default;
Disposable& Disposable::operator=(const Disposable&) = default;
Disposable& Disposable::operator=(Disposable&&) noexcept = default;
Disposable::~Disposable() = default;

void Disposable::Dispose() const {
  if (_target != nullptr) _target->Dispose();
}

const Disposable& Disposable::AddTo(CompositeDisposable& owner) const {
  if (_target == nullptr) throw std::invalid_argument("disposable");
  owner.Add(*this);
  return *this;
}

}  // namespace kelpo
