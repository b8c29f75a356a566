#pragma once

#include <string>

#include "match/ModelPool.h"
#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// An item that jumps to the view that receives it.
class PickupEffectView final : public AnyView, public IPoolable<PickupEffectView> {
 public:
  Property<ModelPool<PickupEffectView>*> Pool{this, "Pool"};
  Property<AnyView*> Target{this, "Target"};
  std::string ResourceId;  // of its skeleton; set before OnStart

  // It ends at this offset from the target.
  static void Fly(ModelPool<PickupEffectView>& pool, const std::string& resourceId, Vector2 from,
                  AnyView& target, Vector2 offset = {});

  std::string TemplateName() const override { return "views_PickupView"; }
  void OnReturningToGame() override;
  void OnReturningToPool() override { Object().SetActive(false); }

 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
  void OnUpdate() override;

  Vector2 _offset;    // of its goal from the target
  Vector2 _lastGoal;  // the goal's place in the last frame
  float _height = 0;
  float _speed = 0;  // upwards
};

}  // namespace kelpo
