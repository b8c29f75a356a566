#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Draws its object and all below it as one thing: inside, orders count among themselves only.
class SortingGroup final : public Component {
 public:
  Field<int> SortingLayer{this, "SortingLayer"};
  Field<int> SortingOrder{this, "SortingOrder"};
  Field<float> Depth{this, "Depth"};  // how far it reaches behind its place; who stands before that covers it
  Field<bool> Shines{this, "Shines"};  // by itself: it is as bright at night

 private:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace kelpo
