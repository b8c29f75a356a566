#include "presentation/informers/PlayerInformerWidget.h"

#include <fmt/format.h>

#include "engine/stage/SceneObject.h"
#include "ui/widgets/Bounce.h"

namespace kelpo {

void PlayerInformerHealthWidget::Show() {
  FillAmount.Store(Mathf::Clamp01(FillAmount));
  Pivot->LocalScale = {FillAmount, 1, 1};
  Fill->Color = FillAmount <= CriticalAmount ? CriticalColor : NormalColor;
}

void PlayerInformerWidget::ShowPerk(std::shared_ptr<const Sprite> icon, float distance, float radius,
                                    const Color& color) {
  if (_isPerkVisible) return;
  _isPerkVisible = true;
  PerkIcon->Sprite = std::move(icon);
  PerkArc->SetupPerkArc(distance, radius, color);
  Show();
}

void PlayerInformerWidget::HidePerk() {
  if (std::exchange(_isPerkVisible, false)) Show();
}

void PlayerInformerWidget::OnLateUpdate() {
  if (_player) Owner().Transform().SetPosition(_player->Position());
}

void PlayerInformerWidget::Show() {
  for (TextRenderer* name : {OwnName().Get(), OthersName().Get()}) {
    name->Text = Name;
    name->Owner().SetActive((name == OwnName().Get()) == IsCurrentPlayer);
  }
  Clips->Owner().SetActive(IsCurrentPlayer);
  Kelpos->Text = fmt::format("{}/{}", CurrentKelposCount(), MaxKelposCount());
  Kelpos->Color = CurrentKelposCount < MaxKelposCount ? KelposColor : FullBagColor;
  Kelpos->Owner().SetActive(!_isPerkVisible && CurrentKelposCount > 0);
  Kelpos->Owner().GetOrAdd<Bounce>().Value = Kelpos->Text;
  PerkIcon->Owner().SetActive(_isPerkVisible);
  PerkArc->Owner().SetActive(_isPerkVisible && IsCurrentPlayer);
}

}  // namespace kelpo
