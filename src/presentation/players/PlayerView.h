#pragma once

#include <optional>

#include "match/players/Player.h"
#include "presentation/Figure.h"
#include "presentation/View.h"
#include "presentation/shapes/ViewForwardMoveHelper.h"

namespace kelpo {

// A player as all see him.
class PlayerView final : public View<Player> {
 public:
  bool IsCurrent() const;  // he plays on this machine

 private:
  Child<Figure> Front{this, "Front"};
  Child<Figure> Back{this, "Back"};

  void OnStart() override;
  void OnUpdate() override;

  std::optional<ViewForwardMoveHelper> _movement;
};

}  // namespace kelpo
