#pragma once

#include <memory>
#include <vector>

#include "engine/picture/Sprite.h"
#include "engine/stage/Component.h"
#include "foundation/Vector2.h"

namespace kelpo {

// What stands where in an arena, as its file tells.
struct ArenaPlan {
  struct Thing {
    std::shared_ptr<const Sprite> Picture;
    Vector2 At;
    Vector2 Half;   // of the box that nobody walks through; none: it is only seen
    int Order = 0;  // below 0 it lies on the ground

    void Members(auto&& member) {
      member("Picture", Picture), member("At", At), member("Half", Half), member("Order", Order);
    }
  };

  Vector2 Half;  // of the whole arena, whose middle is the zero point
  std::vector<Thing> Things;

  void Members(auto&& member) { member("Half", Half), member("Things", Things); }
};

// Puts up what its plan says, and tells where there is room.
class Ground final : public Component {
 public:
  Field<std::shared_ptr<const ArenaPlan>> Plan{this, "Plan"};

  // The place nearest to this one where something round can stand.
  Vector2 PlaceNear(Vector2 at, float radius) const;
  bool IsFree(Vector2 at) const { return PlaceNear(at, 0) == at; }

 private:
  void OnWake() override;
};

}  // namespace kelpo
