#include "presentation/shapes/Bezier2.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace kelpo {
namespace {

float Bernstein(int n, int i, float t) {
  double choices = 1;  // n choose i
  for (int k = 1; k <= i; ++k) choices = choices * (n - i + k) / k;
  return static_cast<float>(std::pow(static_cast<double>(1 - t), n - i) * (std::pow(double(t), i) * choices));
}

// A step of De Casteljau's algorithm: interpolates between neighbours, which leaves one point fewer.
void Shrink(std::vector<Vector2>& points, float t) {
  for (std::size_t i = 0; i + 1 < points.size(); ++i) points[i] = points[i] * (1 - t) + points[i + 1] * t;
  points.pop_back();
}

}  // namespace

Bezier2::Bezier2(std::vector<Vector2> control) : Control(std::move(control)) {
  if (Degree() < 1 || Degree() > MaxDegree) {
    throw std::invalid_argument(
        fmt::format("Degree can not be greater than {} or less than {}.", MaxDegree, 1));
  }
}

Bezier2::Bezier2(int degree)
    : Bezier2(std::vector<Vector2>(std::size_t(std::clamp(degree, 0, MaxDegree + 1)) + 1)) {}

Vector2 Bezier2::Position(float t) const {
  Vector2 position;
  for (int i = 0; i <= Degree(); ++i)
    position += Control[std::size_t(i)] * Bernstein(Degree(), i, Mathf::Clamp01(t));
  return position;
}

void Bezier2::GetPositions(std::vector<Vector2>& points) const {
  const auto last = static_cast<float>(points.size()) - 1;
  for (std::size_t i = 0; i < points.size(); ++i)
    points[i] += Position(i == 0 ? 0 : static_cast<float>(i) / last);
}

Vector2 Bezier2::FirstDerivative(float t) const {
  Vector2 sum;
  for (std::size_t i = 0; i + 1 < Control.size(); ++i)
    sum += (Control[i + 1] - Control[i]) * Bernstein(Degree() - 1, int(i), Mathf::Clamp01(t));
  return sum * static_cast<float>(Degree());
}

Vector2 Bezier2::Normal(float t) const {
  const Vector2 tangent = Tangent(t);
  return {tangent.y, -tangent.x};
}

float Bezier2::Length(int steps, float end) const {
  if (end <= 0) return 0;
  end = Mathf::Min(end, 1.0f);
  if (Degree() == 1) return end * Vector2::Distance(Control[0], Control[1]);
  steps = std::max(steps, 2);
  float length = 0;
  Vector2 last = Position(0);
  for (int i = 1; i < steps; ++i) {
    const Vector2 next = Position(end * static_cast<float>(i) / static_cast<float>(steps - 1));
    length += Vector2::Distance(std::exchange(last, next), next);
  }
  return length;
}

// Newton's method, with bisection whenever a step would leave the remaining interval.
float Bezier2::Parametrize(float distance, float length) const {
  constexpr int MaxIterations = 10, Steps = 16;
  constexpr float MaxError = 0.01f;
  float t = distance / length;
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  float lower = 0, upper = 1;
  for (int i = 0; i < MaxIterations; ++i) {
    const float difference = Length(static_cast<int>(t * Steps), t) - distance;
    if (Mathf::Abs(difference) < MaxError) break;
    float next = t - difference / FirstDerivative(t).Magnitude();
    (difference > 0 ? upper : lower) = t;
    if (next <= lower || next >= upper) next = (lower + upper) / 2;
    t = next;
  }
  return t;
}

std::vector<Vector2> Bezier2::Points(float spacing) const {
  constexpr float MostPoints = 1000;  // a server may send a target far outside of the arena
  const float length = Length();
  const int count = static_cast<int>(std::clamp(length / spacing, 2.0f, MostPoints));
  std::vector<Vector2> points;
  for (int i = 0; i < count; ++i)
    points.push_back(
        Position(Parametrize(length * static_cast<float>(i) / static_cast<float>(count - 1), length)));
  return points;
}

Vector2 Bezier2::DeCasteljau(float t) const {
  std::vector<Vector2> points = Control;
  while (points.size() > 1) Shrink(points, t);
  return points.front();
}

std::pair<Bezier2, Bezier2> Bezier2::Split(float t) const {
  std::vector<Vector2> points = Control, first, second;
  for (; !points.empty(); Shrink(points, t)) {
    first.push_back(points.front());
    second.insert(second.begin(), points.back());
  }
  return {Bezier2(first), Bezier2(second)};
}

Bezier2 PerkCurve(Vector2 from, Vector2 to) {
  const Vector2 hands = from + Vector2{0, 1.3f};
  return Bezier2({hands, hands + (to - hands) / 2 + Vector2{0, 4}, to});
}

}  // namespace kelpo
