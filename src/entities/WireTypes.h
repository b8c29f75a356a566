#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace kelpo {

// A row of the wire table, which is the same on both sides.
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

// A type in the wire table: its id in messages, and the keys of its members. A member's key is its position
// in a state and its joint id in a change.
struct WireType {
  int TypeId;
  std::string Type;
  bool IsEntity;
  std::vector<WireMember> Members;

  const WireMember* Find(std::string_view member) const;
};

// Adds a table. Call it at start-up, before the Metatypes of its classes are used. Adding the same table
// again does nothing.
void RegisterWireTypes(std::span<const WireRow> table);

// Null if there is none.
const WireType* FindWireType(std::string_view readableName);
const WireType* FindWireType(int typeId);

}  // namespace kelpo
