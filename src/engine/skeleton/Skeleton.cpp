#include "engine/skeleton/Skeleton.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/picture/DrawList.h"

namespace kelpo {

Skeleton::Skeleton(std::shared_ptr<const SkeletonData> data)
    : _data(std::move(data)),
      _default(_data->DefaultSkin()),
      _setup(_data->SetupPose()),
      _pose(_setup),
      _bones(_data->Bones.size()),
      _slots(_data->Slots.size()),
      _order(_data->DrawOrder) {
  SetUp();
}

void Skeleton::SetSkin(std::shared_ptr<const Skin> skin) {
  _skin = std::move(skin);
  for (Slot& slot : _slots) {
    slot.Shown = slot.Own.get();
    slot.CachedName = nullptr;
  }
}

void Skeleton::SetSkin(std::string_view name) {
  auto skin = _data->FindSkin(name);
  if (skin == nullptr)
    throw std::runtime_error(fmt::format("There is no skin \"{}\" in \"{}\".", name, _data->Name));
  SetSkin(std::move(skin));
}

void Skeleton::SetUpBones() {
  const auto end = static_cast<std::ptrdiff_t>(BoneNumbers * _bones.size());
  std::copy(_setup.begin(), _setup.begin() + end, _pose.begin());
  PlaceBones();
}

void Skeleton::SetUpSlots() {
  const auto begin = static_cast<std::ptrdiff_t>(BoneNumbers * _bones.size());
  std::copy(_setup.begin() + begin, _setup.end(), _pose.begin() + begin);
  _order = _data->DrawOrder;
  for (std::size_t i = 0; i < _slots.size(); ++i) {
    _slots[i].Own = FindAttachment(static_cast<int>(i), _data->Slots[i].Attachment);
    _slots[i].Shown = _slots[i].Own.get();
  }
}

void Skeleton::SetAttachment(std::string_view slot, std::string_view attachment) {
  const int index = _data->FindSlot(slot);
  if (index < 0)
    throw std::runtime_error(fmt::format("There is no slot \"{}\" in \"{}\".", slot, _data->Name));
  const auto& found = FindAttachment(index, attachment);
  if (found == nullptr && !attachment.empty()) {
    throw std::runtime_error(fmt::format("Slot \"{}\" has no attachment \"{}\".", slot, attachment));
  }
  Slot& target = _slots[static_cast<std::size_t>(index)];
  target.Own = found;
  target.Shown = found.get();
}

Affine Skeleton::Bone(std::string_view name) const {
  const int bone = _data->FindBone(name);
  return bone < 0 ? Affine() : _bones[static_cast<std::size_t>(bone)];
}

const std::shared_ptr<const Attachment>& Skeleton::FindAttachment(int slot, std::string_view name) const {
  static const std::shared_ptr<const Attachment> none;
  if (name.empty()) return none;
  if (_skin != nullptr) {
    const auto& found = _skin->Find(slot, name);
    if (found != nullptr || _skin->IsWhole()) return found;
  }
  return _default != nullptr ? _default->Find(slot, name) : none;
}

void Skeleton::BeginPose() {
  _pose = _setup;
  _order = _data->DrawOrder;
  for (Slot& slot : _slots) slot.Shown = slot.Own.get();
}

void Skeleton::Show(int slot, const std::string& attachment) {
  Slot& target = _slots[static_cast<std::size_t>(slot)];
  if (target.CachedName != &attachment) {
    target.CachedName = &attachment;
    target.CachedAttachment = FindAttachment(slot, attachment).get();
  }
  target.Shown = target.CachedAttachment;
}

void Skeleton::ChangeOrder(const std::vector<SkeletonClip::OrderChange>& changes) {
  for (const auto& [slot, above] : changes) {
    const auto from = std::find(_order.begin(), _order.end(), slot);
    const auto to = std::find(_order.begin(), _order.end(), above);
    if (from == _order.end() || to == _order.end() || from == to) continue;
    if (from < to) {
      std::rotate(from, from + 1, to + 1);
    } else {
      std::rotate(to + 1, from, from + 1);
    }
  }
}

void Skeleton::PlaceBones() {
  const std::size_t count = _bones.size();
  const float* angle = _pose.data();
  const float* x = angle + count;
  const float* y = x + count;
  const float* scaleX = y + count;
  const float* scaleY = scaleX + count;
  for (std::size_t i = 0; i < count; ++i) {
    const float sine = std::sin(angle[i] * Mathf::Deg2Rad);
    const float cosine = std::cos(angle[i] * Mathf::Deg2Rad);
    const Affine own{
        {cosine * scaleX[i], sine * scaleX[i]}, {-sine * scaleY[i], cosine * scaleY[i]}, {x[i], y[i]}};
    const int parent = _data->Bones[i].Parent;
    _bones[i] = parent < 0 ? Affine{{Scale.x, 0}, {0, Scale.y}, {}} * own
                           : _bones[static_cast<std::size_t>(parent)] * own;
  }
}

Rect Skeleton::Bounds() const {
  Vector2 low = Vector2::PositiveInfinity;
  Vector2 high = Vector2::NegativeInfinity;
  for (const int slot : _order) {
    const Attachment* shown = Shown(slot);
    if (shown == nullptr) continue;
    const Affine& bone = BoneOf(slot);
    for (const Attachment::Point& point : shown->Points) {
      const Vector2 at = bone(point.At);
      low = Vector2::Min(low, at);
      high = Vector2::Max(high, at);
    }
  }
  return low.x <= high.x ? Rect::MinMaxRect(low.x, low.y, high.x, high.y) : Rect{};
}

void Skeleton::Draw(DrawList& list, const Affine& place, const Color& light, const Color& dark,
                    std::size_t first, std::size_t end) const {
  const Color white = Light.RGBMultiplied(light).WithAlpha(light.a);
  const Color shade{Dark.r + dark.r, Dark.g + dark.g, Dark.b + dark.b};
  static thread_local std::vector<Vertex> corners;  // keeps its memory from call to call
  for (std::size_t i = first; i < std::min(end, _order.size()); ++i) {
    const int slot = _order[i];
    const Attachment* shown = Shown(slot);
    if (shown == nullptr || shown->Texture == nullptr) continue;

    const Color own{white.r * Number(PoseNumber::Red, slot), white.g * Number(PoseNumber::Green, slot),
                    white.b * Number(PoseNumber::Blue, slot), white.a * Number(PoseNumber::Alpha, slot)};
    if (own.a <= 0) continue;
    const Tint tint(own, shade);
    const Affine bone = place * BoneOf(slot);
    corners.clear();
    for (const Attachment::Point& point : shown->Points) {
      const Vector2 at = bone(point.At);
      corners.push_back({at.x, at.y, point.U, point.V, tint});
    }
    list.Add(*shown->Texture, corners, shown->Triangles);
  }
}

}  // namespace kelpo
