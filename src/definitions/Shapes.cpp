#include "definitions/Shapes.h"

namespace kelpo {
namespace {

template <typename T, typename... Members>
Form DescribeShape(const char* name, const char* memberNames, Members... members) {
  const T sample{};
  MemberList list(Form::Kind::Record, &sample);
  list(name, memberNames, sample.*members...);
  return list.ReleaseForm();
}

// A polygon without points counts as one whose points are absent.
struct PointsHolder : ListHolder<std::vector<Vector2>> {
  static bool IsAbsent(const void* holder) { return In(holder).empty(); }
  static void Clear(void* holder, bool) { In(holder).clear(); }

  static constexpr Form::Holder Access{IsAbsent, Clear, Reserve, Count, At, Append};
};

}  // namespace

Form Describe(TypeTag<Vector2>) {
  return DescribeShape<Vector2>("Brantix.Common.PlinthImitation.Vector2", "x, y", &Vector2::x, &Vector2::y);
}

Form Describe(TypeTag<Rect>) {
  return DescribeShape<Rect>("Brantix.Common.PlinthImitation.Rect", "x, y, width, height", &Rect::x, &Rect::y,
                             &Rect::width, &Rect::height);
}

Form Describe(TypeTag<Polygon>) {
  return DescribeShape<Polygon>("Brantix.Common.PlinthImitation.Polygon", "Points", &Polygon::Points);
}

Form Describe(TypeTag<std::vector<Vector2>>) {
  return {Form::Kind::List, FormOf<Vector2>().name + "[]", &FormOf<Vector2>(), &PointsHolder::Access};
}

Form Describe(TypeTag<IntegerInterval>) {
  return DescribeShape<IntegerInterval>("Game.Core.IntegerInterval", "Min, Max", &IntegerInterval::Min,
                                        &IntegerInterval::Max);
}

}  // namespace kelpo
