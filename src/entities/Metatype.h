#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/TypeRegistry.h"

namespace kelpo {

struct WireType;

// One property of one entity class: the unit in which changes are replicated.
class PropertyJoint {
 public:
  const class Metatype* Metatype;
  std::string Name;
  int Id;                // in messages
  std::uint32_t Offset;  // within an object of the class
  PropertyFlags Flags;
  const PropertyType* Type;
  std::uint16_t Index = 0;                 // among the joints of the class
  const class Metatype* Target = nullptr;  // the class to which a link points

  Value Read(const Entity& entity) const { return Type->Read(In(entity)); }
  const void* Locate(const Entity& entity) const {  // null if the value is computed on demand
    return Type->Locate == nullptr ? nullptr : Type->Locate(In(entity));
  }
  // Assigns to the property, so the change is reported like any other.
  void Write(Entity& entity, const Value& value) const;

  bool HoldsSubEntity() const;
  std::string ToString() const;

 private:
  PropertyBase& In(const Entity& entity) const {
    return *reinterpret_cast<PropertyBase*>(reinterpret_cast<std::uintptr_t>(&entity) + Offset);
  }
};

// The offset of an interface in the objects of a class, which saves a dynamic_cast.
template <typename I>
class InterfaceSlot {
 public:
  void Find(Entity& sample) {
    if (I* found = dynamic_cast<I*>(&sample)) {
      _offset = reinterpret_cast<std::intptr_t>(found) - reinterpret_cast<std::intptr_t>(&sample);
    }
  }
  I* In(Entity& entity) const {
    return _offset == None ? nullptr
                           : reinterpret_cast<I*>(reinterpret_cast<std::intptr_t>(&entity) + _offset);
  }

 private:
  static constexpr std::intptr_t None = -1;
  std::intptr_t _offset = None;
};

// What the framework knows about an entity class: its properties in their order, their ids in messages, and
// the interfaces that the class implements. To find this out, one object of the class is constructed when it
// is first needed. Thread-safe.
class Metatype {
 public:
  explicit Metatype(const TypeDescriptor& type);
  ~Metatype();

  template <typename T>
  static const Metatype& Get() {
    static const Metatype& found = Get(TypeOf<T>());
    return found;
  }
  static const Metatype& Get(const TypeDescriptor& type);
  static const Metatype& Of(const Entity& entity);
  static const Metatype& ById(int wireTypeId);

  const TypeDescriptor& Type;
  const std::string ReadableName;
  const WireType* const Wire;  // null for a class that is never sent
  const int Id;                // in messages; 0 if it is never sent

  bool IsSubEntity() const { return Described().isSubEntity; }
  bool IsSingleton() const { return Described().isSingleton; }
  bool IsLazySingleton() const { return Described().isLazySingleton; }
  bool IsClientServerIsolated() const { return Described().isClientServerIsolated; }
  bool Accepts(const Entity& entity) const {
    return &Type == &TypeOf<Entity>() || Of(entity).Type.IsDerivedFrom(Type);
  }
  std::unique_ptr<Entity> Create() const;

  // First those that hold sub-entities, then the others, each group sorted by name.
  std::span<const PropertyJoint> Joints() const { return Described().joints; }
  const PropertyJoint& At(const PropertyBase& property) const {
    const Layout& layout = Described();
    return layout.joints[layout.byOffset[property.Offset() / alignof(PropertyBase)]];
  }
  const PropertyJoint* FindJoint(std::string_view name) const;
  const PropertyJoint& JointById(int id) const;
  const PropertyJoint* OwnerJoint() const { return Described().owner; }
  // The OneToOne property that accepts this entity; null if there is none.
  const PropertyJoint* OneToOneJointFor(const Entity& entity) const;

  IListener* AsListener(Entity& entity) const { return Described().listener.In(entity); }
  IDestroyListener* AsDestroyListener(Entity& entity) const { return Described().destroyListener.In(entity); }
  IManagedLifetime* AsManagedLifetime(Entity& entity) const { return Described().managedLifetime.In(entity); }
  INetController* AsNetController(Entity& entity) const { return Described().netController.In(entity); }
  IPredicted* AsPredicted(Entity& entity) const { return Described().predicted.In(entity); }

 private:
  struct Layout {
    std::vector<PropertyJoint> joints;
    std::vector<std::uint16_t> byOffset;
    std::unordered_map<int, std::uint16_t> byId;
    const PropertyJoint* owner = nullptr;
    bool hasOneToOne = false;
    bool isSubEntity = false;
    bool isSingleton = false;
    bool isLazySingleton = false;
    bool isClientServerIsolated = false;
    InterfaceSlot<IListener> listener;
    InterfaceSlot<IDestroyListener> destroyListener;
    InterfaceSlot<IManagedLifetime> managedLifetime;
    InterfaceSlot<INetController> netController;
    InterfaceSlot<IPredicted> predicted;
  };

  const Layout& Described() const {
    const Layout* const layout = _described.load(std::memory_order_acquire);
    return layout != nullptr ? *layout : Describe();
  }
  const Layout& Describe() const;
  std::vector<PropertyJoint> Inspect(Layout& layout) const;
  void AddJoints(std::vector<PropertyJoint> joints, Layout& layout) const;
  void NumberJoints(Layout& layout) const;

  mutable std::unique_ptr<Layout> _layout;  // set before it is finished: see Describe
  mutable std::atomic<const Layout*> _described = nullptr;
};

inline bool PropertyJoint::HoldsSubEntity() const { return Target != nullptr && Target->IsSubEntity(); }

}  // namespace kelpo
