#include "foundation/Observer.h"

#include <utility>

namespace kelpo {

Observer::Observer(Next next, Error error, Completed completed)
    : _next(std::move(next)), _error(std::move(error)), _completed(std::move(completed)) {}

void Observer::OnError(const std::exception_ptr& error) {
  if (_isEnded) return;
  const auto sources = End();
  if (!_error) std::rethrow_exception(error);
  _error(error);
}

void Observer::OnCompleted() {
  if (_isEnded) return;
  const auto sources = End();
  if (_completed) _completed();
}

void Observer::Leave() { End(); }

void Observer::Owns(Disposable source) {
  if (!_isEnded) _sources.push_back(std::move(source));
}

// The sources are disposed when the caller lets go of them: the observer holds their only copies.
std::vector<Disposable> Observer::End() {
  _isEnded = true;
  return std::exchange(_sources, {});
}

}  // namespace kelpo
