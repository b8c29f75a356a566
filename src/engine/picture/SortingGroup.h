#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Draws its object and all below it as one thing: their sorting orders only count among themselves.
class SortingGroup final : public Component {
 public:
  Field<int> SortingLayer{this, "SortingLayer"};
  Field<int> SortingOrder{this, "SortingOrder"};
  Field<float> SortingOffset{this, "SortingOffset"};  // sorts it as if it stood this much higher
  Field<bool> Shines{this, "Shines"};                 // stays fully bright at night

 private:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace kelpo
