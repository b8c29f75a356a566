#include "entities/WireTypes.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

namespace kelpo {
namespace {

struct Table {
  const WireType* Registered = nullptr;
  std::unordered_map<std::string_view, const WireType*> ByName;
  std::unordered_map<int, const WireType*> ById;
};

Table& Known() {
  static Table table;
  return table;
}

template <typename TMap>
const WireType* Find(const TMap& map, const typename TMap::key_type& key) {
  const auto found = map.find(key);
  return found == map.end() ? nullptr : found->second;
}

}  // namespace

const WireMember* WireType::Find(std::string_view member) const {
  const auto found = std::ranges::find(Members, member, &WireMember::Name);
  return found == Members.end() ? nullptr : &*found;
}

void RegisterWireTypes(std::span<const WireType> table) {
  Table& known = Known();
  if (known.Registered == table.data()) return;
  for (const WireType& type : table) {
    if (!known.ByName.emplace(type.Type, &type).second || !known.ById.emplace(type.TypeId, &type).second) {
      throw std::invalid_argument(fmt::format("Wire type {} ({}) is there already", type.TypeId, type.Type));
    }
  }
  known.Registered = table.data();
}

const WireType* FindWireType(std::string_view fullName) { return Find(Known().ByName, fullName); }

const WireType* FindWireType(int typeId) { return Find(Known().ById, typeId); }

}  // namespace kelpo
