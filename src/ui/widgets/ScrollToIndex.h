#pragma once

#include "engine/widgets/ScrollView.h"

namespace kelpo {

// Scrolls the ScrollView on the same object to one of its items, and reports which item is visible when the
// player scrolls. The first item is at the start of the scrolling range, the last one at its end.
class ScrollToIndex : public Component {
 public:
  Field<int> TargetChildIndex{this, "TargetChildIndex", 0, &ScrollToIndex::Scroll};
  ComponentEvent<int> OnChangeTargetChildIndex{this, "OnChangeTargetChildIndex"};

  int ChildCount() const;  // active items only

 private:
  // Convert between the position of the ScrollView and the scrolled part, from 0 to 1.
  virtual Vector2 PositionAt(float part) const = 0;
  virtual float PartAt(Vector2 position) const = 0;

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void Scroll();
  void Follow(Vector2 position);

  int _count = 0;                  // the number of items in the last frame
  bool _haveItemsChanged = false;  // items have come or gone, and aren't laid out yet
};

class HorizontalScrollToIndex final : public ScrollToIndex {
  Vector2 PositionAt(float part) const override { return {part, 0}; }
  float PartAt(Vector2 position) const override { return position.x; }
};

class VerticalScrollToIndex final : public ScrollToIndex {  // the first one is at the top
  Vector2 PositionAt(float part) const override { return {0, 1 - part}; }
  float PartAt(Vector2 position) const override { return 1 - position.y; }
};

}  // namespace kelpo
