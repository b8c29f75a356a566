#include "presentation/informers/PlayerInformerWidget.h"

#include <fmt/format.h>

#include "engine/stage/SceneObject.h"
#include "ui/widgets/Bounce.h"

namespace kelpo {
namespace {

// Adds parts in place of those that the template leaves out. Each is below an inactive object, so it stays
// hidden when its own object is activated.
template <typename... T>
void AddMissing(SceneObject& parent, Field<Handle<T>>&... parts) {
  const auto add = [&parent]<typename Part>(Field<Handle<Part>>& part) {
    if (part) return;
    SceneObject& hidden = parent.AddChild("Missing");
    hidden.SetActive(false);
    part.Store(&hidden.AddChild("Part").GetOrAdd<Part>());
  };
  (add(parts), ...);
}

}  // namespace

void PlayerInformerHealthWidget::Show() {
  FillAmount.Store(Mathf::Clamp01(FillAmount));
  Pivot->LocalScale = {FillAmount, 1, 1};
  Fill->Color = FillAmount <= CriticalAmount ? CriticalColor : NormalColor;
}

// The widgets below this one wake later, so they find all of their parts.
void PlayerInformerWidget::OnWake() {
  AddMissing(Owner(), OwnName, OthersName, Kelpos, Health, Clips, PerkIcon, PerkArc, Messages);
  AddMissing(Owner(), Health->Fill, Health->Pivot, Clips->StandardFill, Clips->UltimateFill,
             Clips->Background, PerkArc->Line, PerkArc->Area);
  Show();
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
