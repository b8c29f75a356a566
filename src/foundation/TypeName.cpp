#include "foundation/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <vector>

namespace kelpo {
namespace {

std::string_view WithoutArguments(std::string_view fullName) {
  return fullName.substr(0, fullName.find('<'));
}

// The arguments of "Box<A,Pair<B,C>>" one by one.
std::vector<std::string_view> ArgumentsOf(std::string_view fullName) {
  std::vector<std::string_view> arguments;
  std::size_t start = fullName.find('<') + 1;
  int depth = 0;
  for (std::size_t i = start; i < fullName.size(); ++i) {
    const char c = fullName[i];
    if (depth == 0 && (c == ',' || c == '>')) {
      arguments.push_back(fullName.substr(start, i - start));
      start = fullName.find_first_not_of(' ', i + 1);
      if (c == '>' || start == std::string_view::npos) break;
    }
    if (c == '<') ++depth;
    if (c == '>') --depth;
  }
  return arguments;
}

std::string Generic(std::string_view fullName, std::string (*print)(std::string_view),
                    const char* separator) {
  std::string text = ShortName(fullName) + "<";
  bool isFirst = true;
  for (std::string_view argument : ArgumentsOf(fullName)) {
    if (!isFirst) text += separator;
    text += print(argument);
    isFirst = false;
  }
  return text + ">";
}

bool IsGeneric(std::string_view fullName) { return fullName.ends_with('>'); }
bool IsArray(std::string_view fullName) { return fullName.ends_with("[]"); }
bool IsOptional(std::string_view fullName) { return fullName.ends_with('?'); }

std::string_view WithoutEnd(std::string_view text, std::size_t count) {
  return text.substr(0, text.size() - count);
}

}  // namespace

std::string TypeName(std::string_view fullName) {
  if (IsOptional(fullName)) return ShortName(WithoutEnd(fullName, 1)) + "?";
  if (IsArray(fullName)) return TypeName(WithoutEnd(fullName, 2)) + "[]";
  if (IsGeneric(fullName)) return Generic(fullName, &TypeName, ", ");

  const std::string name = ShortName(fullName);
  if (name == "String") return "string";
  if (name == "Int32") return "int";
  if (name == "Decimal") return "decimal";
  if (name == "Object") return "object";
  if (name == "Void") return "void";
  return std::string(fullName);
}

std::string GetReadableName(std::string_view fullName) {
  if (IsOptional(fullName)) return "Nullable<" + GetReadableName(WithoutEnd(fullName, 1)) + ">";
  if (IsArray(fullName)) return GetReadableName(WithoutEnd(fullName, 2)) + "[]";
  if (IsGeneric(fullName)) return Generic(fullName, &GetReadableName, ",");
  return ShortName(fullName);
}

std::string TypeName(const std::type_info& type) {
  if (const TypeDescriptor* known = Types().Find(type)) return TypeName(*known);
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
  return name == nullptr ? type.name() : name.get();
}

std::string ShortName(std::string_view fullName) {
  const std::string_view name = WithoutArguments(fullName);
  return std::string(name.substr(name.find_last_of(".+:") + 1));
}

std::string_view NameInSignature(std::string_view signature) {
  const std::size_t start = signature.find("T = ") + 4;
  const std::string_view name = signature.substr(start, signature.rfind(']') - start);
  return name.substr(WithoutArguments(name).rfind(':') + 1);
}

}  // namespace kelpo
