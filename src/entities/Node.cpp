#include "entities/Node.h"

#include <fmt/format.h>

#include <algorithm>

#include "entities/Container.h"
#include "entities/Dispatcher.h"
#include "entities/Domain.h"
#include "entities/PrimitiveCollection.h"

namespace kelpo {
namespace {

template <typename T>
void AddOnce(std::vector<T>& set, const T& item) {
  if (std::ranges::find(set, item) == set.end()) set.push_back(item);
}

}  // namespace

Node::Node(class Entity& entity, int id, class NetPlayer& netPlayer, class Domain& domain,
           class Container& container, class Dispatcher& dispatcher)
    : Dispatcher(&dispatcher),
      Domain(&domain),
      NetPlayer(&netPlayer),
      Metatype(&Metatype::Of(entity)),
      Entity(&entity),
      Container(&container),
      Id(id) {}

Node::~Node() = default;

bool Node::IsNetEntity() const { return NetPlayer != Domain->CurrentNetPlayer; }

bool Node::CanSendNetEvents() const {
  if (!IsValid() || Dispatcher->SilentMode) return false;
  if (!IsNetEntity()) return true;
  const INetController* controller = Metatype->AsNetController(*Entity);
  return controller != nullptr && controller->ControllerId() == Domain->CurrentNetPlayer->Id;
}

void Node::SetOwnership(Node* owner, bool isOwning) {
  Owner = owner;
  IsOwning = isOwning;
  if (const PropertyJoint* joint = Metatype->OwnerJoint()) {
    joint->Write(*Entity, Value(owner == nullptr ? nullptr : owner->Entity));
  }
}

void Node::AttachSource(int jointId, const PropertyJoint* property, Node& held) {
  AddOnce(held.AffectedCompounds, {jointId, this});
  AddOnce(Sources, {jointId, &held});
  if (property != nullptr) {
    if (Has(property->Flags, HoldsOwner)) SetOwnership(&held, false);
    if (Has(property->Flags, OwnsContent)) held.SetOwnership(this, false);
  }
  if (const PropertyJoint* back = held.Metatype->OneToOneJointFor(*Entity))
    back->Write(*held.Entity, Value(Entity));
}

void Node::DetachSource(int jointId, const PropertyJoint* property, Node& held) {
  std::erase(held.AffectedCompounds, Relation{jointId, this});
  std::erase_if(Sources, [&](const Relation& source) { return source.JointId == jointId; });
  if (property == nullptr) return;
  if (Has(property->Flags, HoldsOwner)) Owner = nullptr;
  if (!Has(property->Flags, OneToOne)) return;
  if (const PropertyJoint* back = held.Metatype->OneToOneJointFor(*Entity))
    back->Write(*held.Entity, Value());
}

void Node::SetHeld(int jointId, class Entity* entity) {
  if (jointId >= 0) {
    Metatype->JointById(jointId).Write(*Entity, Value(entity));
  } else {
    static_cast<PrimitiveCollection*>(Entity)->SetByJoint(jointId, Value(entity));
  }
}

void Node::AddDestroyListener(Node& node) {
  AddOnce(_destroyListeners, &node);
  AddOnce(node._destroyListeners, this);
}

void Node::RemoveDestroyListener(Node& node) {
  std::erase(_destroyListeners, &node);
  std::erase(node._destroyListeners, this);
}

const std::vector<RuleValue*>& Node::ReadersOf(const PropertyJoint& joint) const {
  static const std::vector<RuleValue*> none;
  return _readers.empty() ? none : _readers[joint.Index];
}

void Node::AddReader(const PropertyJoint& joint, RuleValue& rule) {
  if (_readers.empty()) _readers.resize(Metatype->Joints().size());
  std::vector<RuleValue*>& readers = _readers[joint.Index];
  const auto place = std::ranges::lower_bound(readers, &rule, [](auto* a, auto* b) { return *a < *b; });
  if (place == readers.end() || *place != &rule) readers.insert(place, &rule);
}

void Node::RemoveReader(const PropertyJoint& joint, RuleValue& rule) {
  std::vector<RuleValue*>& readers = _readers[joint.Index];
  const auto place = std::ranges::lower_bound(readers, &rule, [](auto* a, auto* b) { return *a < *b; });
  if (place != readers.end() && *place == &rule) readers.erase(place);
}

std::vector<RuleValue*> Node::AllAffectedRules() const {
  std::vector<RuleValue*> rules;
  for (const Relation& holder : AffectedCompounds) {
    if (holder.JointId < 0) continue;
    for (RuleValue* rule : holder.Node->ReadersOf(holder.Node->Metatype->JointById(holder.JointId))) {
      AddOnce(rules, rule);
    }
  }
  return rules;
}

RuleValue& Node::ValueOf(WorldRule& rule) {
  const auto found = std::ranges::find_if(_rules, [&](const auto& value) { return &value->Rule == &rule; });
  return found != _rules.end() ? **found : *_rules.emplace_back(std::make_unique<RuleValue>(rule, *this));
}

void Node::NotifyDestroyListeners() {
  for (Node* node : std::vector(_destroyListeners)) {
    if (IDestroyListener* listener = node->Metatype->AsDestroyListener(*node->Entity))
      listener->EntityDestroyed(*Entity);
    std::erase(node->_destroyListeners, this);
  }
}

void Node::Unlink() {
  // An entity of another participant is only destroyed when the other side says so: its owner may have
  // changed there.
  const auto isOwned = [this](const Node& other) { return other.Owner == this && !other.IsNetEntity(); };
  for (const Relation& holder : std::vector(AffectedCompounds)) {
    const PropertyJoint* property =
        holder.JointId < 0 ? nullptr : &holder.Node->Metatype->JointById(holder.JointId);
    if (property != nullptr && property->Read(*holder.Node->Entity).As<class Entity*>() != Entity)
      continue;  // a listener has assigned another entity
    if (isOwned(*holder.Node)) {
      Container->Destroy(holder.Node->Entity);
    } else {
      holder.Node->DetachSource(holder.JointId, property, *this);
    }
    if (property != nullptr) property->Write(*holder.Node->Entity, Value());
  }

  for (const Relation& held : std::vector(Sources)) {
    if (isOwned(*held.Node)) Container->Destroy(held.Node->Entity);
    DetachSource(held.JointId, held.JointId < 0 ? nullptr : &Metatype->JointById(held.JointId), *held.Node);
  }

  AffectedCompounds.clear();
  Sources.clear();
  _destroyListeners.clear();
}

std::string Node::ToString() const {
  std::string text = fmt::format("{} id:{}", Metatype->ReadableName, Id);
  if (Name != nullptr) text += fmt::format(" \"{}\"", Name);
  if (Owner != nullptr) text += " of " + Owner->ToString();
  return text;
}

}  // namespace kelpo
