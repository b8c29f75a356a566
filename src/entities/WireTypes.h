#pragma once

#include <span>
#include <string_view>

namespace kelpo {

struct WireMember {
  int Key;
  std::string_view Name;
};

// A type as both sides of the wire know it: its number, and the numbers of its members. A member's key is its
// place in a state and its joint id in a change.
struct WireType {
  int TypeId;
  std::string_view Type;  // the full name under which the class is registered
  bool IsEntity;
  std::span<const WireMember> Members;

  const WireMember* Find(std::string_view member) const;
};

// The table is handed over once, at start-up, before the first entity class describes itself. Handing over
// the same table again changes nothing.
void RegisterWireTypes(std::span<const WireType> table);

// Null when there is none.
const WireType* FindWireType(std::string_view fullName);
const WireType* FindWireType(int typeId);

}  // namespace kelpo
