#pragma once

#include <map>
#include <vector>

#include "engine/picture/Renderer.h"

namespace kelpo {

// Tints all renderers on its object and below it, but not those that are added later, such as flames. Of
// several tints, the one with the highest priority is shown.
class PaintingEffect final : public Component {
 public:
  struct EffectInfo {
    int Priority = 0;
    class Color Color;
    class Color Black;  // black becomes this colour
  };
  static constexpr EffectInfo Frozen{0, {0.72f, 1, 1, 1}, {0.07f, 0.26f, 0.62f, 1}};

  void TurnOn(const EffectInfo& info);
  void TurnOff(const EffectInfo& info);
  void Blink(const EffectInfo& info, float waitSeconds, float blinkSeconds);

 private:
  void OnWake() override;
  void OnDisable() override;  // removes all tints
  Coroutine BlinkOnce(EffectInfo info, float waitSeconds, float blinkSeconds);
  void Apply();

  std::vector<Handle<Renderer>> _renderers;
  std::map<int, EffectInfo> _infos{{-1, {-1, Color::White, {}}}};
};

}  // namespace kelpo
