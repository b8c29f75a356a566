#pragma once

#include "engine/widgets/ScrollView.h"

namespace kelpo {

// Scrolls the view on the same object to one of its items, and tells which one is seen when somebody
// scrolls. Of n items, the first stands at the start of the way and the last at its end.
class ScrollToIndex : public Component {
 public:
  Field<int> TargetChildIndex{this, "TargetChildIndex", 0, &ScrollToIndex::Scroll};
  ComponentEvent<int> OnChangeTargetChildIndex{this, "OnChangeTargetChildIndex"};

  int ChildCount() const;  // of those that are there

 private:
  // Between the position of the view and how far it is on its way, from 0 to 1.
  virtual Vector2 PositionAt(float part) const = 0;
  virtual float PartAt(Vector2 position) const = 0;

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void Scroll();
  void Follow(Vector2 position);

  int _count = 0;        // of items, in the last frame
  bool _areNew = false;  // they have no place yet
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
