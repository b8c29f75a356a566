#pragma once

#include "engine/binding/Bindings.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

// The base of components that do what a screen's template can't express. They stand on the root of the screen
// and know its view model.
template <typename TViewModel>
class ViewBase : public Component {
 protected:
  TViewModel& ViewModel() const {
    return static_cast<TViewModel&>(*Owner().template Get<DataSource>()->Source());
  }
};

}  // namespace kelpo
