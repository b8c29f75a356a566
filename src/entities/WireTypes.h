#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace kelpo {

// A row of the table that both sides of the wire hold.
struct WireRow {
  int TypeId;
  std::string_view Type;  // as GetReadableName gives it: "Player", "MList<BaseWeapon>"
  bool IsEntity;
  std::string_view Members = "";  // "0 Profile, 1 NamedTimers, 3 StartPosition"
};

struct WireMember {
  int Key;
  std::string Name;
};

// A type as both sides of the wire know it: its number, and the numbers of its members. A member's key is its
// place in a state and its joint id in a change.
struct WireType {
  int TypeId;
  std::string Type;
  bool IsEntity;
  std::vector<WireMember> Members;

  const WireMember* Find(std::string_view member) const;
};

// A table is handed over once, at start-up, before the entity classes in it describe themselves. Handing over
// the same one again changes nothing.
void RegisterWireTypes(std::span<const WireRow> table);

// Null when there is none.
const WireType* FindWireType(std::string_view readableName);
const WireType* FindWireType(int typeId);

}  // namespace kelpo
