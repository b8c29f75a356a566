#include "entities/Entity.h"

#include "entities/Container.h"
#include "entities/Node.h"

namespace kelpo {

bool Entity::IsDestroyed() const { return Node != nullptr && !Node->IsValid(); }

std::string Entity::ToString() const { return Node == nullptr ? "entity without a world" : Node->ToString(); }

void Entity::Destroy(Entity* subject) const { Node->Container->Destroy(subject); }

void Entity::DestroySelf() { Node->Container->Destroy(this); }

}  // namespace kelpo
