#include "engine/picture/Renderer.h"

#include <algorithm>

#include "engine/picture/Painter.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void Renderer::OnEnable() {
  _hasFailed = false;
  Owner().Stage().The<Painter>().Add(*this);
}
void Renderer::OnDisable() { Owner().Stage().The<Painter>().Remove(*this); }

void SortingGroup::OnEnable() { Owner().Stage().The<Painter>().Add(*this); }
void SortingGroup::OnDisable() { Owner().Stage().The<Painter>().Remove(*this); }

bool Renderer::IsVisible() const { return _seenInFrame >= Owner().Stage().Clock.Frame - 1; }

Affine Renderer::ToWorld() const {
  const Matrix& matrix = Owner().Transform().ToWorld();
  const auto flat = [](Vector3 v) { return Vector2{v.x, v.y}; };
  return {flat(matrix.Axes[0]), flat(matrix.Axes[1]), flat(matrix.Origin)};
}

Rect Renderer::ToWorld(const Rect& local) const {
  const Affine place = ToWorld();
  const Vector2 corners[] = {place(local.Min()), place({local.XMax(), local.y}),
                             place({local.x, local.YMax()}), place(local.Max())};
  return BoundsOf(corners);
}

Color Renderer::Lit(const Color& color) const {
  return color.RGBMultiplied(Properties.Light).WithAlpha(Properties.Light.a);
}

}  // namespace kelpo
