#pragma once

#include <concepts>

#include "foundation/DateTime.h"
#include "foundation/Enumeration.h"
#include "protocol/Nullable.h"

// RECORD, at the end of a struct, lists the members that are sent, in wire order and including inherited
// ones. Encoding, comparison, JSON and printing all use this list:
//
//   struct InventorySlotEntry {
//     int Skin = 0;
//     List<int> Perks = Empty;
//
//     RECORD(InventorySlotEntry, "Brantix.Common.Entities", Skin, Perks)
//   };
//
// `origin` is the record's namespace in the servers' code. Error messages contain it on both sides.
#define RECORD(Type, origin, ...)                                           \
  using DescribedRecord = Type;                                             \
  template <typename MemberList>                                            \
  void ListMembers(MemberList& listMembers) {                               \
    listMembers(origin "." #Type, #__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }

namespace kelpo {

template <typename T>
concept Record = std::same_as<typename T::DescribedRecord, T>;

// A credential: sent and compared like any text, but printed as a mask.
struct Secret : String {
  using String::Nullable;
  static constexpr const char* Mask = "***";
};

// A number whose value isn't sent: the receiver always gets 0.
struct Decimal {
  double Value = 0;

  operator double() const { return Value; }
};

// A list that is an array in the servers' code. It differs from List only by its name in error messages.
template <typename T>
struct Array : List<T> {
  using List<T>::List;
};

}  // namespace kelpo
