#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "protocol/Form.h"

namespace kelpo {

// Text that is no JSON, or doesn't fit what is read from it; says where.
class InvalidJson : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

enum class UnknownMembers { Ignore, Refuse };

// Reads into a new value. Keys are the names of members in small or large letters, enumerations stand by
// name, times as "2020-07-20T00:00:00Z" and "1.00:00:00"; what isn't named keeps its default. A small record
// may also stand as the array of all its members: [1.5, -2]. Comments are allowed.
void ReadJson(std::string_view json, const Form& form, void* value, UnknownMembers unknown);

template <typename T>
T FromJson(std::string_view json, UnknownMembers unknown = UnknownMembers::Ignore) {
  T value;
  ReadJson(json, FormOf<T>(), &value, unknown);
  return value;
}

enum class Formatting { None, Indented };

// The same, on one line unless it is indented, with every member and in their order; what is absent is null,
// an enumeration its number. Credentials are in it as they are. A text that is no UTF-8, and bytes, are
// errors.
std::string WriteJson(const Form& form, const void* value, Formatting formatting = Formatting::None);

template <typename T>
std::string ToJson(const T& value, Formatting formatting = Formatting::None) {
  return WriteJson(FormOf<T>(), &value, formatting);
}

}  // namespace kelpo
