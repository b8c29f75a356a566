#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/stage/SceneObject.h"

namespace kelpo {

// Activates the children that are named here and deactivates all others.
class GameObjectGroupActivationController final : public Component {
 public:
  ComputedField<std::string> CurrentGroupId{this, "CurrentGroupId",
                                            &GameObjectGroupActivationController::GetGroup,
                                            &GameObjectGroupActivationController::SetGroup};
  Field<std::vector<std::string>> CurrentGroupIds{
      this, "CurrentGroupIds", {}, &GameObjectGroupActivationController::Show};

 private:
  void OnWake() override { Show(); }
  void Show() {
    for (const auto& child : Owner().Children())
      child->SetActive(std::ranges::count(CurrentGroupIds(), child->Name()) > 0);
  }
  std::string GetGroup() const { return CurrentGroupIds->empty() ? "" : CurrentGroupIds->front(); }
  void SetGroup(std::string group) { CurrentGroupIds = {std::move(group)}; }
};

}  // namespace kelpo
