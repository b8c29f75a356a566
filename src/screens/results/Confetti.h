#pragma once

#include "engine/widgets/Graphic.h"

namespace kelpo {

// Scraps of coloured paper that fall through its rectangle while it is enabled.
class Confetti final : public Graphic {
 public:
  Field<int> Count{this, "Count", 90};

  void Draw(DrawList& list, const Affine& place, const class Color& color) override;

 private:
  void OnEnable() override;

  double _start = 0;
};

}  // namespace kelpo
