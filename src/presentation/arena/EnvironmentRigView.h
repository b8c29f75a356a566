#pragma once

#include <string>

#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// An animated figure that is part of the scenery.
class EnvironmentRigView final : public AnyView {
 public:
  struct EnvironmentRigSettings {
    std::string Name;  // of its skeleton
    Vector2 Position;
    float Scale = 1;
    int SortingOrder = 0;
  };
  EnvironmentRigSettings VisualizationSettings;  // set before OnStart

 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
};

}  // namespace kelpo
