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
  Pixel Dark{};  // its alpha is set by DrawList: above 0, Shade doesn't darken the vertex

  Tint() = default;
  Tint(const Color& light, const Color& dark = {});  // NOLINT: a colour is a tint

  // Additive blending: adds light to what is behind it and covers nothing.
  Tint Glowing() const;

  bool operator==(const Tint&) const = default;
};

struct Vertex {
  float X = 0, Y = 0;  // y upwards
  float U = 0, V = 0;  // 0 to 1, from the texture's upper left corner
  Tint Colors;

  bool operator==(const Vertex&) const = default;
};

// Collects triangles in drawing order; Device::Draw draws them. Neighbours whose textures are on the same
// sheet share a draw call. The textures must live until the list is drawn.
class DrawList {
 public:
  // Clears the list for a new picture with this resolution.
  void Begin(TextureStore& textures, float pixelsPerUnit);
  float PixelsPerUnit() const { return _pixelsPerUnit; }

  // Clips whatever is added from now on; nullopt: no clipping.
  void SetClip(const std::optional<Rect>& clip) { _clip = clip; }
  const std::optional<Rect>& Clip() const { return _clip; }

  // Whatever is added from now on shines by itself: Shade doesn't darken it.
  void SetShining(bool isShining) { _isShining = isShining; }
  bool IsShining() const { return _isShining; }

  // Triangles, three indices each.
  void Add(const Texture& texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices);

  // The corners are in order around the quad.
  void AddQuad(const Texture& texture, const std::array<Vertex, 4>& corners);

  // Multiplies each colour with the light at its place, except for what glows or shines.
  void Shade(const std::function<Color(Vector2)>& lightAt);

  // Returns the area in which the two lists look different: an empty one if nowhere, nullopt if they are too
  // different to compare.
  std::optional<Rect> DifferenceFrom(const DrawList& other) const;

  bool IsEmpty() const { return _indices.empty(); }
  int BatchCount() const { return static_cast<int>(_batches.size()); }

 private:
  friend class Device;

  // A run of triangles that the device draws at once.
  struct Batch {
    std::uint16_t Sheet = 0;
    bool IsOpaque = false;
    std::optional<Rect> Clip;
    std::size_t End = 0;  // one past its last index

    bool operator==(const Batch&) const = default;
  };

  float TexelsPerPixel(const Texture& texture, std::span<const Vertex> vertices,
                       std::span<const std::uint16_t> indices) const;
  void BeginBatchIfNeeded(const TexturePlace& place, bool isOpaque);

  TextureStore* _textures = nullptr;
  std::vector<Vertex> _vertices;
  std::vector<std::uint32_t> _indices;
  std::vector<Batch> _batches;
  std::optional<Rect> _clip;
  bool _isShining = false;
  float _pixelsPerUnit = 1;
};

}  // namespace kelpo
