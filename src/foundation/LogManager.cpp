#include "foundation/LogManager.h"

#include <stdexcept>

namespace kelpo {

ILogger& LogManager::GetLogger(const TypeDescriptor& type) {
  if (!IsInitialized()) throw std::logic_error("LogManager is not initialized!");
  return _loggerProvider->GetLogger(type);
}

}  // namespace kelpo
