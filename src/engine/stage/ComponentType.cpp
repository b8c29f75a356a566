#include "engine/stage/ComponentType.h"

#include <map>
#include <stdexcept>
#include <utility>

#include "engine/stage/Component.h"
#include "engine/stage/Field.h"

namespace kelpo {

namespace {

std::map<std::string_view, const ComponentType*>& TypesByName() {
  static std::map<std::string_view, const ComponentType*> types;
  return types;
}

}  // namespace

const ComponentType* ComponentType::_describing = nullptr;

ComponentType::ComponentType(std::string_view name, std::unique_ptr<Component> (*make)(), unsigned calls)
    : _name(name), _make(make), _calls(calls) {}

void ComponentType::Register(const ComponentType& type) { TypesByName().emplace(type.Name(), &type); }

const ComponentType* ComponentType::Find(std::string_view name) {
  const auto found = TypesByName().find(name);
  return found == TypesByName().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> ComponentType::Registered() {
  std::vector<const ComponentType*> types;
  for (const auto& [name, type] : TypesByName()) types.push_back(type);
  return types;
}

std::unique_ptr<Component> ComponentType::Make() const {
  if (!_isDescribed) _describing = this;
  std::unique_ptr<Component> component = _make();
  _describing = nullptr;
  _isDescribed = true;
  component->_type = this;
  return component;
}

ComponentMember& ComponentType::Member(Component& component, std::size_t index) const {
  return *reinterpret_cast<ComponentMember*>(reinterpret_cast<std::uintptr_t>(&component) +
                                             _members[index].Offset);
}

ComponentMember* ComponentType::FindMember(Component& component, std::string_view name) const {
  for (std::size_t i = 0; i < _members.size(); ++i) {
    if (_members[i].Name == name) return &Member(component, i);
  }
  return nullptr;
}

ComponentMember::ComponentMember(Component* owner, const char* name, void (Component::*changed)())
    : _offset(static_cast<std::uint16_t>(reinterpret_cast<std::uintptr_t>(this) -
                                         reinterpret_cast<std::uintptr_t>(owner))),
      _isWatched(changed != nullptr) {
  if (ComponentType::_describing != nullptr) {
    ComponentType::_describing->_members.push_back({name, _offset, changed});
  }
}

void ComponentMember::CallChanged() {
  Component* owner = Owner();
  for (const ComponentType::Declared& member : owner->Type()._members) {
    if (member.Offset == _offset) return (owner->*member.Changed)();
  }
}

}  // namespace kelpo
