#pragma once

#include <string>
#include <typeinfo>

#include "entities/WireName.h"
#include "foundation/Value.h"
#include "replication/Wire.h"

namespace kelpo {

// How a type travels that is known only at run time: a property's, or that of a value in a change.
struct WireForm {
  int TypeId;       // 0: it can only stand where it is expected
  bool IsOptional;  // writes nil or an object with its type by itself
  bool IsList;
  void (*Write)(ReplicaWriter&, const Value&);
  void (*WriteInPlace)(ReplicaWriter&, const void*);  // the same, from where the value stands
  Value (*Read)(ReplicaReader&);
};

template <typename T>
constexpr bool isOptional = requires(const T& value) { value.has_value(); };
template <typename T>
constexpr bool isList = false;
template <typename T>
constexpr bool isList<std::vector<T>> = true;

// The types of all properties and values that travel; entity classes need no entry. Filled at start-up.
class WireForms {
 public:
  template <typename T>
  static void Add() {
    Add(typeid(T), TypeOf<T>(), WireName<T>::Get(),
        {0, isOptional<T>, isList<T>,
         [](ReplicaWriter& to, const Value& value) { Wire<T>::Write(to, value.As<T>()); },
         [](ReplicaWriter& to, const void* value) { Wire<T>::Write(to, *static_cast<const T*>(value)); },
         [](ReplicaReader& from) { return Value(Wire<T>::Read(from)); }});
  }

  static const WireForm& Of(const std::type_info& type);
  static const WireForm& Of(const TypeDescriptor& type);
  static const WireForm& Of(int typeId);

  // Whether the other side can be told that this property changed. Each side finds singletons and
  // sub-entities by itself; lists and records only stand in states, and some types stay here altogether.
  static bool TravelsInChanges(const PropertyJoint& joint);

 private:
  static void Add(const std::type_info& type, const TypeDescriptor& described, const std::string& name,
                  WireForm form);
};

//     AddWireForms<MatchState, EnemyDescriptor, std::tuple<bool, int>>();
template <typename... T>
void AddWireForms() {
  (WireForms::Add<T>(), ...);
}

}  // namespace kelpo
