#include "entities/Metatype.h"

#include <fmt/format.h>

#include <algorithm>
#include <mutex>
#include <stdexcept>

#include "entities/Node.h"
#include "entities/WireTypes.h"
#include "foundation/TypeName.h"

namespace kelpo {
namespace {

constexpr int FirstUnlistedId = 1000;

class JointRecorder final : public PropertyRecorder {
 public:
  explicit JointRecorder(const Metatype& metatype) : _metatype(metatype) { Current = this; }
  ~JointRecorder() { Current = nullptr; }

  void Add(const char* name, unsigned offset, PropertyFlags flags, int id,
           const PropertyType& type) override {
    Joints.push_back({&_metatype, name, id, offset, flags, &type});
  }

  std::vector<PropertyJoint> Joints;

 private:
  const Metatype& _metatype;
};

}  // namespace

void PropertyJoint::Write(Entity& entity, const Value& value) const {
  if (Type->Kind == PropertyKind::Link && !value.IsEmpty()) {
    const Entity* target = value.As<Entity*>();
    if (target != nullptr && !Target->Accepts(*target)) {
      throw InvalidCast(fmt::format("{} is not a {}", target->ToString(), Target->ReadableName));
    }
  }
  Type->Write(In(entity), value);
}

std::string PropertyJoint::ToString() const {
  return fmt::format("{}.{} ({})", Metatype->ReadableName, Name, GetReadableName(*Type->Class));
}

Metatype::Metatype(const TypeDescriptor& type)
    : Type(type),
      ReadableName(GetReadableName(type)),
      Wire(FindWireType(ReadableName)),
      Id(Wire == nullptr ? 0 : Wire->TypeId) {}

Metatype::~Metatype() = default;

const Metatype& Metatype::Get(const TypeDescriptor& type) {
  static std::mutex mutex;
  static std::unordered_map<const TypeDescriptor*, std::unique_ptr<Metatype>> metatypes;

  const std::lock_guard lock(mutex);
  std::unique_ptr<Metatype>& metatype = metatypes[&type];
  if (metatype == nullptr) metatype = std::make_unique<Metatype>(type);
  return *metatype;
}

const Metatype& Metatype::Of(const Entity& entity) {
  if (entity.Node != nullptr) return *entity.Node->Metatype;
  const TypeDescriptor* type = Types().Find(typeid(entity));
  if (type == nullptr)
    throw std::invalid_argument(fmt::format("Type {} is not registered.", typeid(entity).name()));
  return Get(*type);
}

const Metatype& Metatype::ById(int wireTypeId) {
  static std::mutex mutex;
  static std::unordered_map<int, const Metatype*> found;

  const std::lock_guard lock(mutex);
  if (const auto known = found.find(wireTypeId); known != found.end()) return *known->second;
  if (const WireType* wire = FindWireType(wireTypeId)) {
    for (const TypeDescriptor* type : Types().AllTypes()) {
      if (GetReadableName(*type) == wire->Type) return *(found[wireTypeId] = &Get(*type));
    }
  }
  throw std::out_of_range(fmt::format("Unknown type ID: {}", wireTypeId));
}

std::unique_ptr<Entity> Metatype::Create() const {
  std::unique_ptr<Object> created = Type.Create();
  Entity* const entity = dynamic_cast<Entity*>(created.get());
  if (entity == nullptr) throw std::invalid_argument("Constructor for type:" + ReadableName + " not found");
  created.release();
  return std::unique_ptr<Entity>(entity);
}

const PropertyJoint* Metatype::FindJoint(std::string_view name) const {
  const auto found = std::ranges::find(Joints(), name, &PropertyJoint::Name);
  return found == Joints().end() ? nullptr : &*found;
}

const PropertyJoint& Metatype::JointById(int id) const {
  const Layout& layout = Described();
  const auto found = layout.byId.find(id);
  if (found == layout.byId.end())
    throw std::out_of_range(fmt::format("{} has no joint {}", ReadableName, id));
  return layout.joints[found->second];
}

const PropertyJoint* Metatype::OneToOneJointFor(const Entity& entity) const {
  if (!Described().hasOneToOne) return nullptr;
  for (const PropertyJoint& joint : Joints()) {
    if (Has(joint.Flags, OneToOne) && joint.Target->Accepts(entity)) return &joint;
  }
  return nullptr;
}

const Metatype::Layout& Metatype::Describe() const {
  static std::recursive_mutex mutex;
  const std::lock_guard lock(mutex);
  // Classes that link to each other describe each other recursively. The inner call returns the unfinished
  // layout, which already has what Inspect found out.
  if (_layout != nullptr) return *_layout;
  _layout = std::make_unique<Layout>();
  try {
    // An abstract class has no joints of its own: those of its derived classes include its properties.
    if (!Type.IsAbstract()) AddJoints(Inspect(*_layout), *_layout);
  } catch (...) {
    _layout.reset();
    throw;
  }
  _described.store(_layout.get(), std::memory_order_release);
  return *_layout;
}

std::vector<PropertyJoint> Metatype::Inspect(Layout& layout) const {
  JointRecorder recorder(*this);
  const std::unique_ptr<Entity> sample = Create();
  layout.isSubEntity = dynamic_cast<ISubEntity*>(sample.get()) != nullptr;
  layout.isSingleton = dynamic_cast<ISingleton*>(sample.get()) != nullptr;
  layout.isLazySingleton = dynamic_cast<ILazySingleton*>(sample.get()) != nullptr;
  layout.isClientServerIsolated = dynamic_cast<IClientServerIsolated*>(sample.get()) != nullptr;
  layout.listener.Find(*sample);
  layout.destroyListener.Find(*sample);
  layout.managedLifetime.Find(*sample);
  layout.netController.Find(*sample);
  layout.predicted.Find(*sample);
  return std::move(recorder.Joints);
}

void Metatype::AddJoints(std::vector<PropertyJoint> joints, Layout& layout) const {
  for (PropertyJoint& joint : joints) {
    if (joint.Type->Kind != PropertyKind::Link) continue;
    if (!joint.Type->Class->IsRegistered())
      throw std::logic_error(joint.ToString() + " links to a class that isn't registered.");
    joint.Target = &Get(*joint.Type->Class);
  }
  const auto rank = [](const PropertyJoint& joint) {
    return std::pair(!joint.HoldsSubEntity(), std::string_view(joint.Name));
  };
  std::ranges::sort(joints, {}, rank);

  layout.joints = std::move(joints);
  for (PropertyJoint& joint : layout.joints) {
    joint.Index = std::uint16_t(&joint - layout.joints.data());
    const std::size_t place = joint.Offset / alignof(PropertyBase);
    if (layout.byOffset.size() <= place) layout.byOffset.resize(place + 1);
    layout.byOffset[place] = joint.Index;

    if (Has(joint.Flags, HoldsOwner) && layout.owner == nullptr) layout.owner = &joint;
    layout.hasOneToOne |= Has(joint.Flags, OneToOne);
  }
  NumberJoints(layout);
}

// A joint's id is its key in the wire table, or else the id in its declaration. Without both it is
// FirstUnlistedId plus the position among all properties, where the other side also counts the entity's node.
void Metatype::NumberJoints(Layout& layout) const {
  std::vector<PropertyJoint*> unnumbered;
  for (PropertyJoint& joint : layout.joints) {
    const WireMember* listed = Wire == nullptr ? nullptr : Wire->Find(joint.Name);
    if (listed != nullptr) joint.Id = listed->Key;
    if (listed == nullptr && joint.Id == 0) {
      unnumbered.push_back(&joint);
    } else if (!layout.byId.emplace(joint.Id, joint.Index).second) {
      throw std::logic_error(fmt::format("{} has two joints with id {}", ReadableName, joint.Id));
    }
  }
  for (PropertyJoint* joint : unnumbered) {
    const bool standsAfterNode = !joint->HoldsSubEntity() && joint->Name > "Node";
    joint->Id = FirstUnlistedId + joint->Index + (standsAfterNode ? 1 : 0);
    while (!layout.byId.emplace(joint->Id, joint->Index).second) ++joint->Id;
  }
}

}  // namespace kelpo
