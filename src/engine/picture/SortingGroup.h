#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Draws its object and all below it as one thing: inside, orders count among themselves only.
class SortingGroup final : public Component {
 public:
  Field<int> SortingLayer{this, "SortingLayer"};
  Field<int> SortingOrder{this, "SortingOrder"};
  Field<bool> Shines{this, "Shines"};  // by itself: it is as bright at night

 private:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace kelpo
