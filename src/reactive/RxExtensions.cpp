#include "reactive/RxExtensions.h"

#include <stdexcept>

namespace kelpo {

const RxFacade& RxExtensions::Rx() {
  if (_rx == nullptr) throw std::logic_error("RxExtensions is not initialized.");
  return *_rx;
}

}  // namespace kelpo
