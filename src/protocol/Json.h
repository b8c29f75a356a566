#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "protocol/Form.h"

namespace kelpo {

// Thrown if a text isn't JSON or doesn't fit the type that is read, and says where. Also thrown if a value
// can't be written.
class InvalidJson : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Throws if an object has two members of the same name: readers would silently ignore the first one.
void CheckForDuplicates(std::string_view json);

// Refuse is for files that people write. It refuses duplicates, too.
enum class UnknownMembers { Ignore, Refuse };

// Reads into `value`, which must be newly constructed. Keys are member names in upper or lower case, and
// members without a key keep their defaults. Enumerations are given by name or number, times as
// "2020-07-20T00:00:00Z" and "1.00:00:00". A record may also be an array of all its members: [1.5, -2].
// Comments are allowed.
void ReadJson(std::string_view json, const Form& form, void* value, UnknownMembers unknown);

template <typename T>
T FromJson(std::string_view json, UnknownMembers unknown = UnknownMembers::Ignore) {
  T value;
  ReadJson(json, FormOf<T>(), &value, unknown);
  return value;
}

enum class Formatting { None, Indented };

// Writes all members in their order, absent ones as null and enumerations as numbers. Credentials are not
// masked. Throws InvalidJson for text that isn't UTF-8, and for Bytes.
std::string WriteJson(const Form& form, const void* value, Formatting formatting = Formatting::None);

template <typename T>
std::string ToJson(const T& value, Formatting formatting = Formatting::None) {
  return WriteJson(FormOf<T>(), &value, formatting);
}

}  // namespace kelpo
