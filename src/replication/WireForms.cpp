#include "replication/WireForms.h"

#include <fmt/format.h>

#include <memory>
#include <typeindex>
#include <unordered_map>

#include "entities/WireTypes.h"

namespace kelpo {
namespace {

struct Forms {
  std::unordered_map<std::type_index, std::unique_ptr<const WireForm>> ByType;
  std::unordered_map<const TypeDescriptor*, const WireForm*> ByDescriptor;
  std::unordered_map<int, const WireForm*> ById;
};

Forms& Known() {
  static Forms forms;
  return forms;
}

template <typename TMap, typename TKey>
const WireForm* Find(const TMap& forms, const TKey& key) {
  const auto found = forms.find(key);
  return found == forms.end() ? nullptr : &*found->second;
}

}  // namespace

void WireForms::Add(const std::type_info& type, const TypeDescriptor& described, const std::string& name,
                    WireForm form) {
  Forms& known = Known();
  std::unique_ptr<const WireForm>& place = known.ByType[type];
  if (place != nullptr) return;
  const WireType* wire = FindWireType(name);
  if (wire != nullptr) form.TypeId = wire->TypeId;
  place = std::make_unique<const WireForm>(form);
  known.ByDescriptor.emplace(&described, place.get());
  if (wire != nullptr) known.ById.emplace(wire->TypeId, place.get());
}

const WireForm& WireForms::Of(const std::type_info& type) {
  if (const WireForm* form = Find(Known().ByType, type)) return *form;
  throw std::logic_error(fmt::format("Type {} is not registered.", type.name()));
}

const WireForm& WireForms::Of(const TypeDescriptor& type) {
  if (const WireForm* form = Find(Known().ByDescriptor, &type)) return *form;
  throw std::logic_error(fmt::format("Type {} is not registered.", GetReadableName(type)));
}

bool WireForms::IsSentInChanges(const PropertyJoint& joint) {
  if (joint.Target != nullptr) return !joint.Target->IsSubEntity() && !joint.Target->IsSingleton();
  const WireForm* form = Find(Known().ByDescriptor, joint.Type->Class);
  return form != nullptr && form->TypeId != 0 && !form->IsList;
}

const WireForm& WireForms::Of(int typeId) {
  if (const WireForm* form = Find(Known().ById, typeId)) return *form;
  throw BadPacket(fmt::format("Unknown type ID: {}", typeId));
}

}  // namespace kelpo
