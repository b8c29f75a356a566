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

// Places the active children of its rectangle one after the other, from the upper left; before every
// picture, so that they may come, go and grow at any time.
class LayoutGroup final : public Component {
 public:
  Field<LayoutKind> Kind{this, "Kind"};
  Field<Vector2> Spacing{this, "Spacing"};
  Field<Margins> Padding{this, "Padding"};
  // Of all of them: (0, 1) is the upper left, (1, 0) the lower right.
  Field<Vector2> Align{this, "Align", {0, 1}};
  Field<bool> IsStretched{this, "IsStretched"};  // rows and columns: children fill the other direction
  Field<bool> FitsWidth{this, "FitsWidth"};      // the own rectangle is as large as they need
  Field<bool> FitsHeight{this, "FitsHeight"};
  Field<Vector2> CellSize{this, "CellSize", {100, 100}};  // grids
  Field<int> Columns{this, "Columns"};                    // grids; 0: as many as fit

  // At once, for whoever looks at the places before the next picture.
  void Arrange();

 private:
  friend class Layouts;
  struct Item {
    RectTransform* Place;
    Vector2 Size;
    float Flexible;
    Vector2 Corner{};  // its upper left one, from that of the first
  };

  void OnEnable() override;

  std::vector<Item> Items() const;
  Vector2 SetLine(std::vector<Item>& items, Vector2 room) const;  // both give the size of all
  Vector2 SetGrid(std::vector<Item>& items, Vector2 room) const;
  void Fit(Vector2 content, Vector2& room) const;
  Vector2 Borders() const { return {Padding->Left + Padding->Right, Padding->Bottom + Padding->Top}; }
};

// All groups of a stage, from the inner ones, which say how large they are, to the outer ones.
class Layouts {
 public:
  explicit Layouts(Stage& stage);

 private:
  friend class LayoutGroup;
  void Arrange();
  std::vector<Handle<LayoutGroup>> _groups;
};

}  // namespace kelpo
