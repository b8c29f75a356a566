#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "engine/picture/Texture.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

class TextureStore;

// How a picture is coloured: its white becomes the light colour and its black the dark one. The alpha
// of the light colour fades the whole.
struct Tint {
  Pixel Light{255, 255, 255, 255};
  Pixel Dark{};  // with an alpha it shines by itself: no light changes it

  Tint() = default;
  Tint(const Color& light, const Color& dark = {});  // NOLINT: a colour is a tint

  // Adds its light to what stands behind and covers nothing.
  Tint Glowing() const;

  bool operator==(const Tint&) const = default;
};

struct Vertex {
  float X = 0, Y = 0;  // y upwards
  float U = 0, V = 0;  // in parts of the texture, from its upper left corner
  Tint Colors;

  bool operator==(const Vertex&) const = default;
};

// What will be drawn, in its order. It only collects; Device::Draw brings it to the screen in as few
// steps as possible: all that stands on one sheet of textures is one step. The textures must
// live until then.
class DrawList {
 public:
  // Empties it for a new picture. Texts and the edges of lines look at the scale.
  void Begin(TextureStore& textures, float pixelsPerUnit);
  float PixelsPerUnit() const { return _pixelsPerUnit; }

  // What follows is seen only inside this rectangle; nothing stands for everywhere.
  void SetClip(const std::optional<Rect>& clip) { _clip = clip; }
  const std::optional<Rect>& Clip() const { return _clip; }

  // What follows shines by itself.
  void SetShining(bool isShining) { _isShining = isShining; }
  bool IsShining() const { return _isShining; }

  // Triangles, three indices each.
  void Add(const Texture& texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices);

  // Four corners in a row around a quad.
  void AddQuad(const Texture& texture, const std::array<Vertex, 4>& corners);

  // Lays a light over all that is in it; what glows or shines keeps its own.
  void Shade(const std::function<Color(Vector2)>& lightAt);

  // Where it looks otherwise than a list before it: an area without size for nowhere, nothing when that takes
  // too long to tell.
  std::optional<Rect> DifferenceFrom(const DrawList& other) const;

  bool IsEmpty() const { return _indices.empty(); }
  int StepCount() const { return static_cast<int>(_steps.size()); }

 private:
  friend class Device;

  // A run of triangles that the device draws at once.
  struct Step {
    std::uint16_t Sheet = 0;
    bool IsOpaque = false;
    std::optional<Rect> Clip;
    std::size_t End = 0;  // behind its last index

    bool operator==(const Step&) const = default;
  };

  float Crowding(const Texture& texture, std::span<const Vertex> vertices,
                 std::span<const std::uint16_t> indices) const;
  void Continue(const TexturePlace& place, bool isOpaque);

  TextureStore* _textures = nullptr;
  std::vector<Vertex> _vertices;
  std::vector<std::uint32_t> _indices;
  std::vector<Step> _steps;
  std::optional<Rect> _clip;
  bool _isShining = false;
  float _pixelsPerUnit = 1;
};

}  // namespace kelpo
