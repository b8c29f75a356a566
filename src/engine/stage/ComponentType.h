#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace kelpo {

class Component;
class ComponentMember;

// The callbacks that a component can get in every frame.
enum class FrameCall { Update, LateUpdate, Animate, FrameEnd, Drawn };
constexpr int FrameCallCount = 5;

// Describes a class of components: its name, its declared members, the frame callbacks that it overrides.
class ComponentType {
 public:
  template <typename T>
  static const ComponentType& Of();

  // Templates can name the classes that were registered: "Label" is kelpo::Label.
  template <typename... T>
  static void Register() {
    (Register(Of<T>()), ...);
  }
  static const ComponentType* Find(std::string_view name);
  static std::vector<const ComponentType*> Registered();  // sorted by name

  const std::string& Name() const { return _name; }
  bool Overrides(FrameCall call) const { return (_calls >> static_cast<int>(call) & 1U) != 0; }

  std::unique_ptr<Component> Make() const;

  // The member of that name, or null.
  ComponentMember* FindMember(Component& component, std::string_view name) const;

  // All members that the class declares, in the order of declaration.
  std::size_t MemberCount() const { return _members.size(); }
  ComponentMember& Member(Component& component, std::size_t index) const;
  std::string_view MemberName(std::size_t index) const { return _members[index].Name; }

 private:
  friend class ComponentMember;

  struct Declared {
    std::string_view Name;
    std::uint16_t Offset;  // from the component
    void (Component::*Changed)();
  };

  ComponentType(std::string_view name, std::unique_ptr<Component> (*make)(), unsigned calls);
  static void Register(const ComponentType& type);
  template <typename T>
  static constexpr unsigned CallsOf();

  std::string _name;
  std::unique_ptr<Component> (*_make)();
  unsigned _calls;

  // Filled while the first component of this class is created.
  mutable std::vector<Declared> _members;
  mutable bool _isDescribed = false;
  static const ComponentType* _describing;
};

}  // namespace kelpo
