#pragma once

#include <concepts>

#include "foundation/DateTime.h"
#include "foundation/Enumeration.h"
#include "protocol/Nullable.h"

// One line at the end of a record lists its members that travel, in wire order, inherited ones included.
// Writing and reading, comparing, JSON and printing all follow from it:
//
//   struct InventorySlotEntry {
//     int Skin = 0;
//     List<int> Perks = Empty;
//
//     RECORD(InventorySlotEntry, "Brantix.Common.Entities", Skin, Perks)
//   };
//
// `origin` is where the servers' code keeps the record; texts of errors name it so on both sides.
#define RECORD(Type, origin, ...)                                           \
  using DescribedRecord = Type;                                             \
  template <typename MemberList>                                            \
  void ListMembers(MemberList& listMembers) {                               \
    listMembers(origin "." #Type, #__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }

namespace kelpo {

template <typename T>
concept Record = std::same_as<typename T::DescribedRecord, T>;

// A credential: travels and compares like any text, but is printed as a mask.
struct Secret : String {
  using String::Nullable;
  static constexpr const char* Mask = "***";
};

// A number that travels without its value: it always arrives as 0.
struct Decimal {
  double Value = 0;

  operator double() const { return Value; }
};

// A list that the servers keep as an array, which only texts of errors tell.
template <typename T>
struct Array : List<T> {
  using List<T>::List;
};

}  // namespace kelpo
