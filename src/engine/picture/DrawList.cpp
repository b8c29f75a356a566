#include "engine/picture/DrawList.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/picture/TextureStore.h"

namespace kelpo {

namespace {

std::uint8_t Byte(float part) {
  return static_cast<std::uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
}

bool Covers(const Vertex& vertex) { return vertex.Colors.Light.Alpha == 255; }

}  // namespace

Tint::Tint(const Color& light, const Color& dark)
    : Light{Byte(light.r * light.a), Byte(light.g * light.a), Byte(light.b * light.a), Byte(light.a)},
      Dark{Byte(dark.r * light.a), Byte(dark.g * light.a), Byte(dark.b * light.a), 0} {}

Tint Tint::Glowing() const {
  Tint tint = *this;
  tint.Light.Alpha = 0;
  return tint;
}

// Opaque triangles are drawn without blending, unless that would take another draw call.
void DrawList::BeginBatchIfNeeded(const TexturePlace& place, bool isOpaque) {
  if (!_batches.empty()) {
    const Batch& last = _batches.back();
    if (last.Sheet == place.Sheet && last.Clip == _clip && (isOpaque || !last.IsOpaque)) return;
  }
  _batches.push_back({place.Sheet, isOpaque, _clip, 0});
}

// How many pixels of the texture there are for one pixel of the picture, measured on the first triangle.
float DrawList::TexelsPerPixel(const Texture& texture, std::span<const Vertex> vertices,
                               std::span<const std::uint16_t> indices) const {
  const auto &a = vertices[indices[0]], &b = vertices[indices[1]], &c = vertices[indices[2]];
  const float drawn = std::abs((b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y));
  const float taken = std::abs((b.U - a.U) * (c.V - a.V) - (c.U - a.U) * (b.V - a.V));
  const float pixels = drawn * _pixelsPerUnit * _pixelsPerUnit;
  const float texelsPerPixel = taken * static_cast<float>(texture.Width() * texture.Height()) / pixels;
  return pixels > 0 ? std::min(texelsPerPixel, 1e6f) : 1;
}

// Textures that are drawn small are replaced by a smaller copy, as skipping pixels would make edges jagged.
void DrawList::Add(const Texture& whole, std::span<const Vertex> vertices,
                   std::span<const std::uint16_t> indices) {
  if (indices.empty()) return;
  constexpr float MaxTexelsPerPixel = 2.5f;
  const Texture* smaller = &whole;
  for (float rest = TexelsPerPixel(whole, vertices, indices); rest > MaxTexelsPerPixel; rest /= 4)
    smaller = &smaller->Half();
  const Texture& texture = *smaller;
  const TexturePlace& place = _textures->PlaceOf(texture);
  BeginBatchIfNeeded(place, texture.IsOpaque() && std::all_of(vertices.begin(), vertices.end(), Covers));

  const auto first = static_cast<std::uint32_t>(_vertices.size());
  const auto x = static_cast<float>(place.X), width = static_cast<float>(texture.Width());
  const auto y = static_cast<float>(place.Y), height = static_cast<float>(texture.Height());
  for (Vertex vertex : vertices) {
    vertex.U = x + vertex.U * width;
    vertex.V = y + vertex.V * height;
    vertex.Colors.Dark.Alpha = _isShining ? 255 : 0;
    _vertices.push_back(vertex);
  }
  for (const std::uint16_t index : indices) _indices.push_back(first + index);
  _batches.back().End = _indices.size();
}

void DrawList::Shade(const std::function<Color(Vector2)>& lightAt) {
  const auto part = [](std::uint8_t& channel, float light) {
    channel = static_cast<std::uint8_t>(static_cast<float>(channel) * std::clamp(light, 0.0f, 1.0f));
  };
  for (Vertex& vertex : _vertices) {
    Pixel& own = vertex.Colors.Light;
    if (own.Alpha == 0 || vertex.Colors.Dark.Alpha != 0) continue;
    const Color light = lightAt({vertex.X, vertex.Y});
    part(own.Red, light.r), part(own.Green, light.g), part(own.Blue, light.b);
  }
}

std::optional<Rect> DrawList::DifferenceFrom(const DrawList& other) const {
  if (_batches != other._batches || _indices != other._indices) return std::nullopt;
  constexpr float Far = std::numeric_limits<float>::max();
  Vector2 low{Far, Far}, high{-Far, -Far};
  const auto isSame = [&](std::uint32_t index) { return _vertices[index] == other._vertices[index]; };
  for (auto triangle = _indices.begin(); triangle != _indices.end(); triangle += 3) {
    if (std::all_of(triangle, triangle + 3, isSame)) continue;
    for (const DrawList* list : {this, &other}) {
      for (auto index = triangle; index != triangle + 3; ++index) {
        const Vertex& vertex = list->_vertices[*index];
        low = {std::min(low.x, vertex.X), std::min(low.y, vertex.Y)};
        high = {std::max(high.x, vertex.X), std::max(high.y, vertex.Y)};
      }
    }
  }
  return low.x > high.x ? Rect{} : Rect::MinMaxRect(low.x, low.y, high.x, high.y);
}

void DrawList::AddQuad(const Texture& texture, const std::array<Vertex, 4>& corners) {
  static constexpr std::uint16_t Indices[] = {0, 1, 2, 0, 2, 3};
  Add(texture, corners, Indices);
}

void DrawList::Begin(TextureStore& textures, float pixelsPerUnit) {
  _textures = &textures;
  _vertices.clear();
  _indices.clear();
  _batches.clear();
  _clip.reset();
  _isShining = false;
  _pixelsPerUnit = pixelsPerUnit;
}

}  // namespace kelpo
