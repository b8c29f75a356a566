#pragma once

#include <string>
#include <typeinfo>

#include "entities/WireName.h"
#include "foundation/Value.h"
#include "replication/Wire.h"

namespace kelpo {

// How to write and read a value whose type is only known at run time: a property's, or one in a change.
struct WireForm {
  int TypeId;       // 0: has none, so the reader must know the type
  bool IsOptional;  // Write itself chooses between nil and an object with a type id
  bool IsList;
  void (*Write)(ReplicaWriter&, const Value&);
  void (*WriteInPlace)(ReplicaWriter&, const void*);  // the same, from the address of the value
  Value (*Read)(ReplicaReader&);
};

template <typename T>
constexpr bool isOptional = requires(const T& value) { value.has_value(); };
template <typename T>
constexpr bool isList = false;
template <typename T>
constexpr bool isList<std::vector<T>> = true;

// The forms of all types that are sent as values; entity classes don't need one. Filled at start-up.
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

  // Whether a change of this property can be sent. This excludes singletons and sub-entities, which each side
  // finds by itself, lists, which are only sent in states, and types without a type id.
  static bool IsSentInChanges(const PropertyJoint& joint);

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
