#include "engine/picture/Renderer.h"

#include "engine/picture/Painter.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void Renderer::OnEnable() {
  _hasFailed = false;
  Owner().Stage().The<Painter>().Add(*this);
}
void Renderer::OnDisable() { Owner().Stage().The<Painter>().Remove(*this); }

bool Renderer::IsVisible() const { return _seenInFrame >= Owner().Stage().Clock.Frame - 1; }

Affine Renderer::ToWorld() const { return Affine::Of(Owner().Transform().ToWorld()); }

Color Renderer::Lit(const Color& color) const {
  return color.RGBMultiplied(Properties.Light).WithAlpha(Properties.Light.a);
}

}  // namespace kelpo
