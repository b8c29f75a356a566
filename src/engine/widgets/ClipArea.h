#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// What is below its object is seen and pressed only inside its rectangle.
class ClipArea final : public Component {};

}  // namespace kelpo
