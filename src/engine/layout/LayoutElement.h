#pragma once

#include "engine/stage/Component.h"
#include "foundation/Vector2.h"

namespace kelpo {

// A component that knows how large its object would like to be. Groups ask the first one on each child.
class IMeasured {
 public:
  virtual ~IMeasured() = default;
  virtual Vector2 PreferredSize() const = 0;
};

// What a child asks of the group that places it.
class LayoutElement final : public Component, public IMeasured {
 public:
  Field<Vector2> MinSize{this, "MinSize"};
  Field<Vector2> Preferred{this, "Preferred", {-1, -1}};  // below 0: as large as its rectangle is
  Field<float> Flexible{this, "Flexible"};   // its share of the room that is left in a row or column
  Field<bool> IsIgnored{this, "IsIgnored"};  // then it is placed by hand

  Vector2 PreferredSize() const override;
};

}  // namespace kelpo
