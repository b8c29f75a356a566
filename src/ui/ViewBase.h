#pragma once

#include "engine/binding/Bindings.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

// What the template of a screen can't say: a component on its root that knows the view model.
template <typename TViewModel>
class ViewBase : public Component {
 protected:
  TViewModel& ViewModel() const {
    return static_cast<TViewModel&>(*Owner().template Get<DataSource>()->Source());
  }
};

}  // namespace kelpo
