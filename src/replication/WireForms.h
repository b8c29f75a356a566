#pragma once

#include <string>
#include <tuple>
#include <typeinfo>

#include "foundation/TypeName.h"
#include "foundation/Value.h"
#include "replication/Wire.h"

namespace kelpo {

// How a type travels that is known only at run time: a property's, or that of a value in a change.
struct WireForm {
  int TypeId;       // 0: it can only stand where it is expected
  bool IsOptional;  // writes nil or an object with its type by itself
  void (*Write)(ReplicaWriter&, const Value&);
  Value (*Read)(ReplicaReader&);
};

// The types of all properties and values that travel; entity classes need no entry. Filled at start-up.
class WireForms {
 public:
  template <typename T>
  static void Add() {
    Add(typeid(T), TypeOf<T>(), NameOf<T>(),
        {0, requires(const T& value) { value.has_value();
  }
  , [](ReplicaWriter& to, const Value& value) { Wire<T>::Write(to, value.As<T>()); },
      [](ReplicaReader& from) { return Value(Wire<T>::Read(from)); }});
}  // namespace kelpo

static const WireForm& Of(const std::type_info& type);
static const WireForm& Of(const TypeDescriptor& type);
static const WireForm& Of(int typeId);

private:
// As the table of wire types writes it.
template <typename T>
static std::string NameOf() {
  return NameOf(static_cast<const T*>(nullptr));
}
template <typename T>
static std::string NameOf(const T*) {
  return GetReadableName(TypeOf<std::remove_pointer_t<T>>());
}
template <typename T>
static std::string NameOf(const std::vector<T>*) {
  return NameOf<T>() + "[]";
}
template <typename... T>
static std::string NameOf(const std::tuple<T...>*) {
  std::string names = ((NameOf<T>() + ",") + ...);
  names.back() = '>';
  return "ValueTuple<" + names;
}

static void Add(const std::type_info& type, const TypeDescriptor& described, const std::string& name,
                WireForm form);
}
;

//     AddWireForms<MatchState, EnemyDescriptor, std::tuple<bool, int>>();
template <typename... T>
void AddWireForms() {
  (WireForms::Add<T>(), ...);
}

}  // namespace kelpo
