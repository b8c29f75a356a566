#include "presentation/informers/PlayerInformerMessages.h"

#include <algorithm>

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void PlayerInformerMessagesView::SetUp(const std::string& text, Rnd& rnd) {
  const float range = MaxRandomAngleRange / 2;
  _beginAngle = rnd.InsideInterval(-range, range);
  _endAngle = rnd.InsideInterval(-range, range);
  Text->Text = text;
  Alpha.Store(1);
  Show();
  Owner().SetActive(true);
}

// A rising message is invisible until its turn comes, or it would cover the one before it.
void PlayerInformerMessagesView::Show() {
  const float alpha = Mathf::Clamp01(Alpha);
  const float light = alpha < 1 || MaxVerticalOffset == 0 ? alpha : 0;
  if (Icon) Icon->Color = Color(1, 1, 1, light);
  Text->Properties.Light.a = light;
  Transform& place = Owner().Transform();
  place.LocalPosition = {0, MaxVerticalOffset * (1 - alpha)};
  place.LocalAngles = {0, 0, Mathf::Lerp(_endAngle, _beginAngle, alpha)};
}

void PlayerInformerMessagesWidget::ShowMessage(PlayerInformerMessageType type, const std::string& text,
                                               Rnd& rnd) {
  PlayerInformerMessagesView* view = GetView(type);
  if (view == nullptr) return;
  view->SetUp(text, rnd);
  _shown.emplace_back(view);
}

// Returns a message that isn't shown any more, or a new one. Null if the template has none of this type.
PlayerInformerMessagesView* PlayerInformerMessagesWidget::GetView(PlayerInformerMessageType type) {
  PlayerInformerMessagesView* pattern = nullptr;
  for (auto* view : Owner().AllBelow<PlayerInformerMessagesView>(true)) {
    if (view->Kind() != type) continue;
    if (pattern != nullptr && !view->Owner().IsActive()) return view;
    if (pattern == nullptr) pattern = view;
  }
  return pattern == nullptr ? nullptr : pattern->Owner().Clone(Owner()).Get<PlayerInformerMessagesView>();
}

// A message starts to fade when the one before it has faded by `share`.
void PlayerInformerMessagesWidget::OnUpdate() {
  const float share = 1 / static_cast<float>(std::max(MessagesCount - 1, 1));
  const std::size_t most = std::min(_shown.size(), static_cast<std::size_t>(MessagesCount()));
  for (std::size_t i = 0; i < most; ++i) {
    if (i > 0 && _shown[i]->Alpha - _shown[i - 1]->Alpha < share) break;
    _shown[i]->Alpha = std::max(0.0f, _shown[i]->Alpha - Time().Delta / MessagesDuration);
  }
  std::erase_if(_shown, [](const View& view) {
    if (view->Alpha >= 0.001f) return false;
    view->Owner().SetActive(false);
    return true;
  });
}

void PlayerInformerMessagesWidget::Clear() {
  for (const View& view : _shown) view->Owner().SetActive(false);
  _shown.clear();
}

}  // namespace kelpo
