#pragma once

#include <algorithm>

#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "foundation/Enumeration.h"

namespace kelpo {

ENUMERATION(MoveInParentAxisType, "Code.Widgets", Horizontal, Vertical)

// Places its object along its parent: at the left or the top for 0, at the other end for 1. The paddings at
// both ends are lengths, or parts of the parent's size if PaddingsInPercents is set: 0.1 is a tenth.
class MoveInParentWidget final : public Component {
 public:
  Field<float> Amount{this, "Amount", 0, &MoveInParentWidget::UpdatePosition};
  Field<MoveInParentAxisType> AxisType{this, "AxisType", {}, &MoveInParentWidget::UpdatePosition};
  Field<bool> PaddingsInPercents{this, "PaddingsInPercents", false, &MoveInParentWidget::UpdatePosition};
  Field<float> BeginPadding{this, "BeginPadding", 0, &MoveInParentWidget::UpdatePosition};
  Field<float> EndPadding{this, "EndPadding", 0, &MoveInParentWidget::UpdatePosition};

 private:
  void OnEnable() override { UpdatePosition(); }
  void UpdatePosition();
};

// Sorts its object among the siblings that have such a component, too.
class OrderedWidget final : public Component {
 public:
  Field<int> SiblingIndex{this, "SiblingIndex", 0, &OrderedWidget::Order};

 private:
  void OnEnable() override { Order(); }
  void Order() {
    SceneObject* const parent = Owner().Parent();
    if (parent == nullptr) return;
    std::vector<OrderedWidget*> all;
    for (const auto& child : parent->Children()) {
      auto* const ordered = child->Get<OrderedWidget>();
      if (ordered != nullptr && child->IsActive()) all.push_back(ordered);
    }
    std::ranges::stable_sort(all, {}, [](const OrderedWidget* it) { return it->SiblingIndex(); });
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->Owner().SetSiblingIndex(int(i));
  }
};

// A progress bar: sets the width of its filler.
class ProgressBarWidget final : public Component {
 public:
  Field<Handle<RectTransform>> Filler{this, "Filler"};
  Field<float> FillAmount{this, "FillAmount", 0, &ProgressBarWidget::Fill};

 private:
  void OnWake() override { Fill(); }
  void Fill() {
    FillAmount.Store(FillAmount > 0 ? std::min(FillAmount(), 1.0f) : 0);
    if (Filler()) Filler->AnchorMax = Vector2{FillAmount, Filler->AnchorMax->y};
  }
};

}  // namespace kelpo
