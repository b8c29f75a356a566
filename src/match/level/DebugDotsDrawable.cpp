#include "match/level/DebugDotsDrawable.h"

#include <cstdio>

#include "foundation/Color.h"
#include "foundation/DebugToolsProvider.h"
#include "foundation/Mathf.h"

namespace kelpo {
namespace {

constexpr int TrailCount = 40;  // steps for which a dot is visible

}  // namespace

void DebugDotsDrawable::Step() {
  ++_step;
  Dots->RemoveAll([this](const Dot& dot) { return std::get<int>(dot) <= _step - TrailCount; });
  while (const auto reported = DebugToolsProvider::DebugColoredDots.TryDequeue())
    Dots->Add({reported->first, reported->second, 1, _step});
  for (int i = 0; i < Dots->Count(); ++i) {
    Dot dot = (*Dots)[i];
    std::get<float>(dot) = Mathf::Clamp01(1 - float(_step - std::get<int>(dot)) / TrailCount);
    Dots->Set(i, dot);
  }
}

void DebugDotsDrawable::Draw(IDebugDrawer& drawer) {
  for (const auto& [position, colorText, alpha, birth] : *Dots) {
    Color color = Color::White;
    std::sscanf(colorText.c_str(), "%f;%f;%f", &color.r, &color.g, &color.b);
    DrawCircle(drawer, color.WithAlpha(alpha), position, 0.01f);
  }
}

}  // namespace kelpo
