#pragma once

#include <vector>

#include "engine/layout/LayoutElement.h"
#include "engine/stage/Component.h"
#include "engine/stage/RectTransform.h"
#include "foundation/Enumeration.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Stage;

struct Margins {
  float Left = 0, Bottom = 0, Right = 0, Top = 0;

  void Members(auto&& member) {
    member("Left", Left), member("Bottom", Bottom), member("Right", Right), member("Top", Top);
  }
  friend bool operator==(const Margins&, const Margins&) = default;
};

ENUMERATION(LayoutKind, "Engine", Row, Column, Grid)

// Places its active children one after the other, starting at the upper left. This happens before every frame
// is drawn, so children may come, go and change their size at any time.
class LayoutGroup final : public Component {
 public:
  Field<LayoutKind> Kind{this, "Kind"};
  Field<Vector2> Spacing{this, "Spacing"};
  Field<Margins> Padding{this, "Padding"};
  // The place of all children together in the rectangle: (0, 1) is the upper left, (1, 0) the lower right.
  Field<Vector2> Align{this, "Align", {0, 1}};
  Field<bool> IsStretched{this, "IsStretched"};  // children get the row's full height, or the column's width
  Field<bool> FitsWidth{this, "FitsWidth"};      // the rectangle gets the width of its content
  Field<bool> FitsHeight{this, "FitsHeight"};
  Field<bool> ShrinksToFit{this, "ShrinksToFit"};  // scales the group if its content is too large for it
  Field<Vector2> CellSize{this, "CellSize", {100, 100}};  // grids
  Field<int> Columns{this, "Columns"};                    // grids; 0: as many as fit

  // Places the children now. Only needed if their places are read before the next frame is drawn.
  void Arrange();

 private:
  friend class Layouts;
  struct Item {
    RectTransform* Place;
    Vector2 Size;
    float Flexible;
    Vector2 Corner{};  // upper left corner, relative to that of the content
  };

  void OnEnable() override;

  std::vector<Item> Items() const;
  Vector2 SetLine(std::vector<Item>& items, Vector2 room) const;  // both return the size of the content
  Vector2 SetGrid(std::vector<Item>& items, Vector2 room) const;
  void Fit(Vector2 content, Vector2& room) const;
  Vector2 Borders() const { return {Padding->Left + Padding->Right, Padding->Bottom + Padding->Top}; }
};

// Arranges all groups of a stage. Those that fit their content come first, from the inner to the outer ones,
// as outer groups need their size. Then come all groups, from the outer to the inner ones.
class Layouts {
 public:
  explicit Layouts(Stage& stage);

 private:
  friend class LayoutGroup;
  void Arrange();
  std::vector<Handle<LayoutGroup>> _groups;
};

}  // namespace kelpo
