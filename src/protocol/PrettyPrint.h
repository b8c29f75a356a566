#pragma once

#include <string>

#include "protocol/Form.h"

namespace kelpo {

// Any value on one line, for logs. Credentials are masked.
std::string PrettyPrint(const Form& form, const void* value);

template <typename T>
std::string PrettyPrint(const T& value) {
  return PrettyPrint(FormOf<T>(), &value);
}

}  // namespace kelpo
