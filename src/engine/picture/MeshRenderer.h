#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"

namespace kelpo {

// Triangles as indices into Points, three for each. TextureCoordinates are 0 to 1 from the texture's lower
// left corner; empty: a plain shape.
struct Mesh {
  std::vector<Vector2> Points;
  std::vector<Vector2> TextureCoordinates;
  std::vector<std::uint16_t> Triangles;
};

// Shows a mesh, in one colour or with a texture.
class MeshRenderer final : public Renderer {
 public:
  Field<std::shared_ptr<const class Texture>> Texture{this, "Texture"};
  Field<class Color> Color{this, "Color", Color::White};

  const class Mesh& Mesh() const { return _mesh; }
  void SetMesh(class Mesh mesh);  // throws if an index is out of range

  Rect Bounds() const override { return ToWorld().BoundsOf(_bounds); }

 private:
  void Draw(DrawList& list) override;

  class Mesh _mesh;
  Rect _bounds;
};

}  // namespace kelpo
