#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Clips the objects below its own: they can be seen and pressed only inside its rectangle.
class ClipArea final : public Component {};

}  // namespace kelpo
