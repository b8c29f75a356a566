#include "engine/picture/MeshRenderer.h"

#include <algorithm>
#include <stdexcept>

namespace kelpo {

void MeshRenderer::SetMesh(class Mesh mesh) {
  const auto isMissing = [&mesh](std::uint16_t index) { return index >= mesh.Points.size(); };
  if (mesh.Triangles.size() % 3 != 0 || std::ranges::any_of(mesh.Triangles, isMissing) ||
      (!mesh.TextureCoordinates.empty() && mesh.TextureCoordinates.size() != mesh.Points.size())) {
    throw std::invalid_argument("The mesh refers to points that it doesn't have.");
  }
  _mesh = std::move(mesh);
  _bounds = BoundsOf(_mesh.Points);
}

void MeshRenderer::Draw(DrawList& list) {
  const Affine place = ToWorld();
  const Tint tint = TintOf(Color);
  const bool isPlain = Texture() == nullptr || _mesh.TextureCoordinates.empty();
  std::vector<Vertex> vertices;
  vertices.reserve(_mesh.Points.size());
  for (std::size_t i = 0; i < _mesh.Points.size(); ++i) {
    const Vector2 at = place(_mesh.Points[i]);
    const Vector2 onTexture = isPlain ? Vector2{0.5f, 0.5f} : _mesh.TextureCoordinates[i];
    vertices.push_back({at.x, at.y, onTexture.x, 1 - onTexture.y, tint});
  }
  list.Add(isPlain ? *Texture::White() : *Texture(), vertices, _mesh.Triangles);
}

}  // namespace kelpo
