#pragma once

#include <string>

#include "presentation/Figure.h"
#include "presentation/View.h"

namespace kelpo {

// A figure that only belongs to the scenery.
class EnvironmentRigView final : public AnyView {
 public:
  struct EnvironmentRigSettings {
    std::string Name;  // of its skeleton
    Vector2 Position;
    float Scale = 1;
    int SortingOrder = 0;
  };
  EnvironmentRigSettings VisualizationSettings;  // set before it starts

 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
};

}  // namespace kelpo
