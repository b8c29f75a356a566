#include "engine/layout/LayoutGroup.h"

#include <algorithm>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void LayoutGroup::OnEnable() {
  auto& groups = Owner().Stage().The<Layouts>()._groups;
  if (std::find(groups.begin(), groups.end(), this) == groups.end()) groups.emplace_back(this);
}

std::vector<LayoutGroup::Item> LayoutGroup::Items() const {
  std::vector<Item> items;
  for (const auto& child : Owner().Children()) {
    RectTransform* rect = child->RectTransform();
    if (rect == nullptr || !child->IsActive()) continue;
    const auto* element = child->Get<LayoutElement>();
    if (element != nullptr && element->IsIgnored) continue;
    const IMeasured* measured = element != nullptr ? element : child->Get<IMeasured>();
    items.push_back({rect, measured == nullptr ? rect->Size() : measured->PreferredSize(),
                     element == nullptr ? 0 : element->Flexible()});
  }
  return items;
}

// Rows and columns. Free room is shared among the flexible children.
Vector2 LayoutGroup::SetLine(std::vector<Item>& items, Vector2 room) const {
  const int along = Kind == LayoutKind::Row ? 0 : 1, across = 1 - along;
  const float spacing = Spacing()[along];
  Vector2 size;
  float flexible = 0;
  for (const Item& item : items) {
    size[along] += item.Size[along] + (&item == items.data() ? 0 : spacing);
    size[across] = std::max(size[across], item.Size[across]);
    flexible += item.Flexible;
  }
  Fit(size, room);

  const float left = flexible > 0 ? std::max(0.0f, room[along] - size[along]) : 0;
  const float side = along == 0 ? 1 - Align->y : Align->x;
  float reached = 0;
  for (Item& item : items) {
    if (item.Flexible > 0) item.Size[along] += left * item.Flexible / flexible;
    if (IsStretched) item.Size[across] = room[across];
    item.Corner[along] = reached;
    item.Corner[across] = (room[across] - item.Size[across]) * side;
    reached += item.Size[along] + spacing;
  }
  size[along] += left;
  size[across] = room[across];
  return size;
}

Vector2 LayoutGroup::SetGrid(std::vector<Item>& items, Vector2 room) const {
  const Vector2 step = CellSize + Spacing;
  const int fitting = step.x > 0 ? static_cast<int>((room.x + Spacing->x) / step.x) : 1;
  const int columns = std::max(1, Columns > 0 ? Columns : fitting);
  const int count = static_cast<int>(items.size());
  const int rows = (count + columns - 1) / columns;
  for (int i = 0; i < count; ++i) {
    items[i].Size = CellSize;
    items[i].Corner = step * Vector2(static_cast<float>(i % columns), static_cast<float>(i / columns));
  }
  const Vector2 size =
      step * Vector2(static_cast<float>(std::min(columns, count)), static_cast<float>(rows)) - Spacing;
  return Vector2::Max(size, {});
}

// Resizes the group's rectangle to its content where FitsWidth or FitsHeight is set, and updates `room`.
void LayoutGroup::Fit(Vector2 content, Vector2& room) const {
  if (FitsWidth) room.x = content.x;
  if (FitsHeight) room.y = content.y;
  if (FitsWidth || FitsHeight) Owner().RectTransform()->SetSize(room + Borders());
}

void LayoutGroup::Arrange() {
  const RectTransform* rect = Owner().RectTransform();
  if (rect == nullptr) return;
  std::vector<Item> items = Items();
  Vector2 room = rect->Size() - Borders();
  const Vector2 content = Kind == LayoutKind::Grid ? SetGrid(items, room) : SetLine(items, room);
  Fit(content, room);
  Vector2 align = Align;
  if (ShrinksToFit) {
    const float scale = std::min({1.0f, room.x / content.x, room.y / content.y});
    Owner().Transform().LocalScale = Vector3{scale, scale, 1};
    if (scale < 1) align = rect->Pivot;  // it shrinks towards its pivot
  }

  const Vector2 corner =
      Vector2{Padding->Left, Padding->Top} + (room - content) * Vector2{align.x, 1 - align.y};
  for (const Item& item : items) {
    const Vector2 pivot = item.Place->Pivot;
    const Vector2 place = corner + item.Corner + item.Size * Vector2{pivot.x, 1 - pivot.y};
    item.Place->AnchorMin = item.Place->AnchorMax = Vector2{0, 1};
    item.Place->SizeDelta = item.Size;
    item.Place->AnchoredPosition = {place.x, -place.y};
  }
}

Layouts::Layouts(Stage& stage) {
  stage.Every(FrameStep::Layout, [this] { Arrange(); });
}

void Layouts::Arrange() {
  std::erase_if(_groups, [](const auto& group) { return !group || !group->IsOn(); });
  const auto depth = [](const Handle<LayoutGroup>& group) {
    int steps = 0;
    for (const SceneObject* object = &group->Owner(); object != nullptr; object = object->Parent()) ++steps;
    return steps;
  };
  std::stable_sort(_groups.begin(), _groups.end(),
                   [&](const auto& a, const auto& b) { return depth(a) < depth(b); });
  for (auto group = _groups.rbegin(); group != _groups.rend(); ++group) {
    if ((*group)->FitsWidth || (*group)->FitsHeight) (*group)->Arrange();
  }
  for (const auto& group : _groups) group->Arrange();
}

}  // namespace kelpo
