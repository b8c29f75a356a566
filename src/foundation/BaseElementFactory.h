#pragma once

#include <concepts>
#include <map>
#include <memory>
#include <stdexcept>

#include "foundation/TypeRegistry.h"

namespace kelpo {

// Creates objects by a code. Each code has its own class; all are constructed from the same arguments:
//
//   BaseElementFactory<RoomType, Room, Services&> rooms;
//   rooms.Add<LobbyRoom>(RoomType::Lobby);
//   std::unique_ptr<Room> room = rooms.GetFactoryElement(type, services);
template <typename Code, typename Element, typename... Args>
class BaseElementFactory {
 public:
  template <std::derived_from<Element> T>
  void Add(const Code& code) {
    const auto make = [](Args... args) -> std::unique_ptr<Element> {
      return std::make_unique<T>(std::forward<Args>(args)...);
    };
    if (!_types.try_emplace(code, Entry{&TypeOf<T>(), make}).second) {
      throw std::invalid_argument("An item with the same key has already been added.");
    }
  }

  // Both return null for a code without a class.
  const TypeDescriptor* GetFactoryElementType(const Code& code) const {
    const auto found = _types.find(code);
    return found == _types.end() ? nullptr : found->second.type;
  }

  std::unique_ptr<Element> GetFactoryElement(const Code& code, Args... args) const {
    const auto found = _types.find(code);
    return found == _types.end() ? nullptr : found->second.make(std::forward<Args>(args)...);
  }

 private:
  struct Entry {
    const TypeDescriptor* type;
    std::unique_ptr<Element> (*make)(Args...);
  };
  std::map<Code, Entry> _types;
};

}  // namespace kelpo
