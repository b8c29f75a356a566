#include "presentation/informers/PlayerInformerWidget.h"

#include <fmt/format.h>

#include "engine/stage/SceneObject.h"
#include "ui/widgets/Bounce.h"

namespace kelpo {

void PlayerInformerHealthWidget::Show() {
  FillAmount.Store(Mathf::Clamp01(FillAmount));
  if (!Fill || !Pivot) return;
  Pivot->LocalScale = {FillAmount, 1, 1};
  Fill->Color = FillAmount <= CriticalAmount ? CriticalColor : NormalColor;
}

void PlayerInformerWidget::ShowPerk(std::shared_ptr<const Sprite> icon, float distance, float radius,
                                    const Color& color) {
  if (_isPerkVisible) return;
  _isPerkVisible = true;
  if (PerkIcon) PerkIcon->Sprite = std::move(icon);
  if (PerkArc) PerkArc->SetupPerkArc(distance, radius, color);
  Show();
}

void PlayerInformerWidget::HidePerk() {
  if (std::exchange(_isPerkVisible, false)) Show();
}

void PlayerInformerWidget::OnLateUpdate() {
  if (_player) Owner().Transform().SetPosition(_player->Position());
}

void PlayerInformerWidget::Show() {
  const auto show = [](const auto& part, bool isShown) {
    if (part) part->Owner().SetActive(isShown);
  };
  if (OwnName) OwnName->Text = Name;
  if (OthersName) OthersName->Text = Name;
  show(OwnName, IsCurrentPlayer);
  show(OthersName, !IsCurrentPlayer);
  show(Clips, IsCurrentPlayer);
  show(PerkIcon, _isPerkVisible);
  show(PerkArc, _isPerkVisible && IsCurrentPlayer);
  if (!Kelpos) return;
  Kelpos->Text = fmt::format("{}/{}", CurrentKelposCount(), MaxKelposCount());
  Kelpos->Color = CurrentKelposCount < MaxKelposCount ? KelposColor : FullBagColor;
  show(Kelpos, !_isPerkVisible && CurrentKelposCount > 0);
  Kelpos->Owner().GetOrAdd<Bounce>().Value = Kelpos->Text;
}

}  // namespace kelpo
