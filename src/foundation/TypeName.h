#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "foundation/TypeRegistry.h"

namespace kelpo {

// Names of types as messages print them. A full name is written "Game.Box<System.String>", an array
// "System.Int32[]", an optional value "System.Int32?", a nested type "Game.Outer+Inner".

// "Game.Player", "Box<string, int>", "int[]", "Int32?"
std::string TypeName(std::string_view fullName);
inline std::string TypeName(const TypeDescriptor& type) { return TypeName(type.FullName()); }

// "Player", "Box<String,Int32>"
std::string GetReadableName(std::string_view fullName);
inline std::string GetReadableName(const TypeDescriptor& type) { return GetReadableName(type.FullName()); }

// The TypeName of the actual type of `target`, which may be a derived class.
std::string TypeName(const std::type_info& type);
template <typename T>
std::string GetTypeName(const T& target) {
  return TypeName(typeid(target));
}

// "Player", "Box"
std::string ShortName(std::string_view fullName);

// The T in a function's signature "... [with T = kelpo::Player]": a name for types that aren't registered.
std::string_view NameInSignature(std::string_view signature);

}  // namespace kelpo
