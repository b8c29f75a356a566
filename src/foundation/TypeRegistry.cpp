#include "foundation/TypeRegistry.h"

#include <deque>
#include <stdexcept>
#include <unordered_map>

#include "foundation/TimeSpan.h"
#include "foundation/TypeName.h"

namespace kelpo {

struct TypeDescriptor::Entry {
  struct Parent {
    const TypeDescriptor* type;
    std::ptrdiff_t offset;
  };

  std::string fullName;
  std::string name;
  TypeKind kind;
  std::ptrdiff_t offsetOfObject;
  Object* (*create)();
  const TypeDescriptor* base = nullptr;
  std::vector<Parent> parents{};  // the base first, then the interfaces
  std::vector<Value> attributes{};
};

struct TypeRegistry::Index {
  std::deque<TypeDescriptor::Entry> entries;
  std::unordered_map<std::type_index, const TypeDescriptor*> byType;
  std::unordered_map<std::string_view, const TypeDescriptor*> byName;
};

std::string_view TypeDescriptor::FullName() const {
  return IsRegistered() ? std::string_view(_entry->fullName) : NameInSignature(_signature);
}

std::string_view TypeDescriptor::Name() const {
  return IsRegistered() ? std::string_view(_entry->name) : NameInSignature(_signature);
}

TypeKind TypeDescriptor::Kind() const { return IsRegistered() ? _entry->kind : TypeKind::Value; }

const TypeDescriptor* TypeDescriptor::Base() const { return IsRegistered() ? _entry->base : nullptr; }

std::vector<const TypeDescriptor*> TypeDescriptor::Interfaces() const {
  std::vector<const TypeDescriptor*> interfaces;
  if (!IsRegistered()) return interfaces;
  for (const Entry::Parent& parent : _entry->parents) {
    if (parent.type != _entry->base) interfaces.push_back(parent.type);
  }
  return interfaces;
}

bool TypeDescriptor::IsDerivedFrom(const TypeDescriptor& base) const {
  if (this == &base) return true;
  if (!IsRegistered()) return false;
  for (const Entry::Parent& parent : _entry->parents) {
    if (parent.type->IsDerivedFrom(base)) return true;
  }
  return false;
}

void* TypeDescriptor::Cast(Object* object, const TypeDescriptor& to) const {
  if (object == nullptr || !IsRegistered()) return nullptr;
  return Find(reinterpret_cast<char*>(object) - _entry->offsetOfObject, to);
}

void* TypeDescriptor::Find(char* self, const TypeDescriptor& to) const {
  if (this == &to) return self;
  if (!IsRegistered()) return nullptr;
  for (const Entry::Parent& parent : _entry->parents) {
    if (void* found = parent.type->Find(self + parent.offset, to)) return found;
  }
  return nullptr;
}

std::unique_ptr<Object> TypeDescriptor::Create() const {
  return std::unique_ptr<Object>(IsRegistered() && _entry->create != nullptr ? _entry->create() : nullptr);
}

const Value* TypeDescriptor::FindAttribute(const std::type_info& type) const {
  for (const TypeDescriptor* at = this; at != nullptr && at->IsRegistered(); at = at->Base()) {
    for (const Value& attribute : at->_entry->attributes) {
      if (attribute.Type() == type) return &attribute;
    }
  }
  return nullptr;
}

TypeRegistry& Types() {
  static TypeRegistry types;
  return types;
}

TypeRegistry::TypeRegistry() : _index(std::make_unique<Index>()) {
  Add<Object>("System.Object");
  Add<std::string>("System.String");
  Add<bool>("System.Boolean");
  Add<std::uint8_t>("System.Byte");
  Add<std::int8_t>("System.SByte");
  Add<std::int16_t>("System.Int16");
  Add<std::int32_t>("System.Int32");
  Add<std::uint32_t>("System.UInt32");
  Add<std::int64_t>("System.Int64");
  Add<std::uint64_t>("System.UInt64");
  Add<float>("System.Single");
  Add<double>("System.Double");
  Add<TimeSpan>("System.TimeSpan");
}
TypeRegistry::~TypeRegistry() = default;

const TypeDescriptor* TypeRegistry::Find(std::type_index type) const {
  auto found = _index->byType.find(type);
  return found == _index->byType.end() ? nullptr : found->second;
}

const TypeDescriptor* TypeRegistry::Find(std::string_view fullName) const {
  auto found = _index->byName.find(fullName);
  return found == _index->byName.end() ? nullptr : found->second;
}

std::vector<const TypeDescriptor*> TypeRegistry::GetTypesDerivingFrom(const TypeDescriptor& base,
                                                                      bool includeBaseType,
                                                                      bool includeAbstract) const {
  std::vector<const TypeDescriptor*> derived;
  for (const TypeDescriptor* type : _all) {
    if (type == &base && !includeBaseType) continue;
    if (type->IsAbstract() && !includeAbstract) continue;
    if (type->IsDerivedFrom(base)) derived.push_back(type);
  }
  return derived;
}

TypeDescriptor::Entry* TypeRegistry::AddEntry(TypeDescriptor& descriptor, std::string_view fullName,
                                              TypeKind kind, const std::type_info& type,
                                              std::ptrdiff_t offsetOfObject, Factory create) {
  const TypeDescriptor* sameName = Find(fullName);
  if (sameName == &descriptor) return nullptr;
  if (sameName != nullptr || descriptor.IsRegistered()) {
    throw std::logic_error("Conflicting registrations of type " + std::string(fullName));
  }
  TypeDescriptor::Entry& entry =
      _index->entries.emplace_back(TypeDescriptor::Entry{.fullName = std::string(fullName),
                                                         .name = ShortName(fullName),
                                                         .kind = kind,
                                                         .offsetOfObject = offsetOfObject,
                                                         .create = create});
  descriptor._entry = &entry;
  _all.push_back(&descriptor);
  _index->byType.emplace(type, &descriptor);
  _index->byName.emplace(entry.fullName, &descriptor);
  return &entry;
}

void TypeRegistry::SetBase(TypeDescriptor::Entry* entry, const TypeDescriptor& base, std::ptrdiff_t offset) {
  if (entry == nullptr) return;
  entry->base = &base;
  entry->parents.insert(entry->parents.begin(), {&base, offset});
}

void TypeRegistry::AddInterface(TypeDescriptor::Entry* entry, const TypeDescriptor& type,
                                std::ptrdiff_t offset) {
  if (entry != nullptr) entry->parents.push_back({&type, offset});
}

void TypeRegistry::AddAttribute(TypeDescriptor::Entry* entry, Value attribute) {
  if (entry != nullptr) entry->attributes.push_back(std::move(attribute));
}

}  // namespace kelpo
