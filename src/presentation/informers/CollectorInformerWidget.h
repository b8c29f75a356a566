#pragma once

#include "engine/stage/Transform.h"

namespace kelpo {

// A bar above a collector.
class CollectorInformerWidget final : public Component {
 public:
  Field<float> FillAmount{this, "FillAmount", 1, &CollectorInformerWidget::Show};
  Field<Handle<Transform>> Pivot{this, "Pivot"};

 private:
  void OnWake() override { Show(); }
  void Show() { Pivot->LocalScale = {Mathf::Clamp01(FillAmount), 1, 1}; }
};

}  // namespace kelpo
