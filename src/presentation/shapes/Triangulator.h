#pragma once

#include <vector>

#include "engine/picture/MeshRenderer.h"

namespace kelpo {

// Cuts a polygon that doesn't cross itself into triangles: three indices each. What can't be cut is left out.
std::vector<std::uint16_t> Triangulate(const std::vector<Vector2>& polygon);

// A mesh that fills the polygon with one colour.
Mesh FilledPolygon(std::vector<Vector2> polygon);

}  // namespace kelpo
