#include "presentation/View.h"

#include <stdexcept>

#include "entities/Metatype.h"
#include "foundation/LogManager.h"

namespace kelpo {

std::string AnyView::TemplateName() const { return "views_" + std::string(Metatype::Of(*this).Type.Name()); }

void AnyView::Stand(SceneObject& object) {
  _object = &object;
  for (AnyChild* child = _children; child != nullptr; child = child->_next) {
    SceneObject* place = object.Find(child->_path);
    if (place != nullptr && child->Find(*place)) continue;
    throw std::runtime_error("The template of " + object.Name() + " lacks \"" + child->_path + "\".");
  }
}

void AnyView::OnFinish() {
  Try(*this, [this] { OnEnd(); });
  if (!_object) return;
  _object->SetActive(false);
  _object->Destroy();
}

void LogFailureOf(const Entity& shown, const std::exception& error) {
  Error(LogOf<AnyView>(), shown.ToString() + " failed.", error);
}

}  // namespace kelpo
