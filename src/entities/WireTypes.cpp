#include "entities/WireTypes.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <deque>
#include <set>
#include <stdexcept>
#include <unordered_map>

namespace kelpo {
namespace {

struct Tables {
  std::set<const WireRow*> Registered;
  std::deque<WireType> Types;
  std::unordered_map<std::string_view, const WireType*> ByName;
  std::unordered_map<int, const WireType*> ById;
};

Tables& Known() {
  static Tables tables;
  return tables;
}

template <typename TMap>
const WireType* Find(const TMap& map, const typename TMap::key_type& key) {
  const auto found = map.find(key);
  return found == map.end() ? nullptr : found->second;
}

std::vector<WireMember> ReadMembers(std::string_view text) {
  std::vector<WireMember> members;
  while (!text.empty()) {
    const std::string_view member = text.substr(0, text.find(", "));
    text.remove_prefix(std::min(text.size(), member.size() + 2));
    const std::size_t blank = member.find(' ');
    int key = 0;
    std::from_chars(member.data(), member.data() + blank, key);
    members.push_back({key, std::string(member.substr(blank + 1))});
  }
  return members;
}

}  // namespace

const WireMember* WireType::Find(std::string_view member) const {
  const auto found = std::ranges::find(Members, member, &WireMember::Name);
  return found == Members.end() ? nullptr : &*found;
}

void RegisterWireTypes(std::span<const WireRow> table) {
  Tables& known = Known();
  if (!known.Registered.insert(table.data()).second) return;
  for (const WireRow& row : table) {
    const WireType& type = known.Types.emplace_back(
        WireType{row.TypeId, std::string(row.Type), row.IsEntity, ReadMembers(row.Members)});
    if (!known.ByName.emplace(type.Type, &type).second || !known.ById.emplace(type.TypeId, &type).second) {
      throw std::invalid_argument(
          fmt::format("Wire type {} ({}) is already registered", type.TypeId, type.Type));
    }
  }
}

const WireType* FindWireType(std::string_view readableName) { return Find(Known().ByName, readableName); }

const WireType* FindWireType(int typeId) { return Find(Known().ById, typeId); }

}  // namespace kelpo
