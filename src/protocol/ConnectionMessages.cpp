#include "protocol/ConnectionMessages.h"

#include <fmt/format.h>

#include "protocol/Form.h"

namespace kelpo {

std::string AuthRequest::ToText() const {
  return fmt::format("Type: {} DId: {}]", NameOf(AuthType), Token.IsAbsent() ? "NONE" : Secret::Mask);
}

}  // namespace kelpo
