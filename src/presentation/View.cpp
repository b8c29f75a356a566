#include "presentation/View.h"

#include <stdexcept>

#include "entities/Metatype.h"
#include "foundation/LogManager.h"
#include "presentation/BattleViewResources.h"
#include "presentation/Figure.h"
#include "skeletons/FrameSkippingManager.h"
#include "skeletons/RigSkeletonManager.h"

namespace kelpo {

std::string AnyView::TemplateName() const { return "views_" + std::string(Metatype::Of(*this).Type.Name()); }

const LevelDef& AnyView::LevelDef() const { return BattleViewResources::GetLevelDefs(*Room); }

void AnyView::AttachTo(SceneObject& object) {
  _object = &object;
  for (AnyChild* child = _children; child != nullptr; child = child->_next) {
    SceneObject* place = object.Find(child->_path);
    if (place != nullptr && child->Find(*place)) continue;
    throw std::runtime_error("The template of " + object.Name() + " lacks \"" + child->_path + "\".");
  }
}

void AnyView::Dress(Figure& figure, const std::string& skeleton) {
  const auto descriptor = StaticRigSkeletonDescriptor::FromResourceId(skeleton);
  const auto body = Skeletons->TryCreateNow(descriptor);
  if (body == nullptr) throw std::runtime_error(skeleton + " isn't loaded.");
  Disposable::Of([skeletons = &*Skeletons, descriptor] { skeletons->Release(*descriptor); }).AddTo(Alive);
  Dress(figure, *body->Front);
}

void AnyView::Dress(Figure& figure, const RigSide& looks) {
  figure.Dress(looks);
  if (_skippedFrames != nullptr) _skippedFrames->RegisterRenderer(figure.Animation());
}

void AnyView::OnFinish() {
  Try(*this, [this] { OnEnd(); });
  Alive.Dispose();
  if (!_object) return;
  _object->SetActive(false);
  _object->Destroy();
}

void LogFailureOf(const Entity& shown, const std::exception& error) {
  Error(LogOf<AnyView>(), shown.ToString() + " failed.", error);
}

}  // namespace kelpo
