#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// An enumeration that knows the names of its values, for JSON, templates and printing:
//
//   ENUMERATION(StatusCode, "Game.Common.Protocol", Error = 0, Ok = 1)
//
// `origin` is its namespace in the servers' code; client and server use this full name in error texts.
#define ENUMERATION(Type, origin, ...) ENUMERATION_OF(std::int32_t, Type, origin, __VA_ARGS__)

#define ENUMERATION_OF(Number, Type, origin, ...) \
  enum class Type : Number { __VA_ARGS__ };       \
  constexpr ::kelpo::EnumerationText TextOfEnumeration(Type) { return {origin "." #Type, #__VA_ARGS__}; }

namespace kelpo {

// The text of an enumeration's declaration.
struct EnumerationText {
  const char* name;
  const char* enumerators;
};

struct Enumerator {
  std::string_view name;
  std::int32_t number;
};

std::vector<Enumerator> EnumeratorsIn(EnumerationText text);

// Cuts the text up to the next comma off the front of a list of names.
std::string_view CutNext(std::string_view& list);

}  // namespace kelpo
