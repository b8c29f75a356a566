#pragma once

#include <stdexcept>
#include <vector>

#include "foundation/Color.h"

namespace kelpo {

// A curve through a list of nodes: linear between them, constant before the first and after the last.
template <typename Result_>
class Gradient {
 public:
  struct Node {
    float T = 0;  // position on the curve; the nodes are in ascending order
    Result_ Result{};
  };
  std::vector<Node> Nodes;

  virtual ~Gradient() = default;

  Result_ Evaluate(float t) const {
    if (Nodes.empty()) return {};
    if (Nodes.size() == 1) return Nodes.front().Result;
    for (std::size_t i = 0; i + 1 < Nodes.size(); ++i) {
      const Node& from = Nodes[i];
      const Node& to = Nodes[i + 1];
      if ((i == 0 || t >= from.T) && (t <= to.T || i + 2 == Nodes.size())) {
        return Interpolate(from.Result, to.Result, Mathf::InverseLerp(from.T, to.T, t));
      }
    }
    throw std::invalid_argument("Value does not fall within the expected range.");
  }

 protected:
  virtual Result_ Interpolate(const Result_& from, const Result_& to, float lerp) const = 0;
};

class ColorGradient final : public Gradient<Color> {
  Color Interpolate(const Color& from, const Color& to, float lerp) const override {
    return Color::Lerp(from, to, lerp);
  }
};

class AnimationCurve final : public Gradient<float> {
  float Interpolate(const float& from, const float& to, float lerp) const override {
    return Mathf::Lerp(from, to, lerp);
  }
};

}  // namespace kelpo
