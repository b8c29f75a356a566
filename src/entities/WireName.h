#pragma once

#include <string>
#include <tuple>
#include <vector>

#include "foundation/TypeName.h"

namespace kelpo {

// A type's name in the wire table, made of the names of its parts:
// "MDictionary<Int64,PhysicsBodyToDebug>", "ValueTuple<Vector2[],Boolean>".
template <typename T>
struct WireName {
  static std::string Get() { return GetReadableName(TypeOf<T>()); }
};
template <typename T>
struct WireName<T*> : WireName<T> {};
template <typename T>
struct WireName<std::vector<T>> {
  static std::string Get() { return WireName<T>::Get() + "[]"; }
};

template <typename... T>
std::string GenericWireName(std::string name) {
  name += '<';
  ((name += WireName<T>::Get() + ','), ...);
  name.back() = '>';
  return name;
}
template <typename... T>
struct WireName<std::tuple<T...>> {
  static std::string Get() { return GenericWireName<T...>("ValueTuple"); }
};
template <template <typename...> class TGeneric, typename... T>
struct WireName<TGeneric<T...>> {
  static std::string Get() {
    const TypeDescriptor& type = TypeOf<TGeneric<T...>>();  // std::string and TimeSpan are templates, too
    return type.IsRegistered() ? GetReadableName(type) : GenericWireName<T...>(ShortName(type.FullName()));
  }
};

// Registers several classes that derive from TBase, each by its own name in a namespace.
//
//     AddDerivedTypes<PerkBase, BaitPerk, FreezePerk>("KelpoLogic.Models.Match.Perks");
template <typename TBase, typename... T>
void AddDerivedTypes(const std::string& nameSpace) {
  (Types().Add<T>(nameSpace + "." + std::string(TypeOf<T>().Name())).template Base<TBase>(), ...);
}

// Registers instances of class templates. Register their template arguments first.
//
//     AddGenericTypes<MList<Weapon*>, ModelPool<Enemy>>();
template <typename... T>
void AddGenericTypes() {
  (Types().Add<T>(WireName<T>::Get()), ...);
}

}  // namespace kelpo
