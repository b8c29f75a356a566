#pragma once

#include "presentation/PlayerInformerWidget.h"
#include "presentation/PlayerView.h"

namespace kelpo {

// Keeps what floats above a player up to date.
class PlayerViewInformer final : public View<StandInPlayer> {
 public:
  Property<class PlayerView*> PlayerView{this, "PlayerView"};

 private:
  Child<PlayerInformerWidget> Widget{this};

  void OnStart() override { Widget->Followed = &PlayerView->Place(); }
  void Rules(ListenerContext& context) override {
    const ViewRules rules(*this, context);
    rules(1, [](const StandInPlayer& it) { return it.FilledClips; }).Do(&PlayerViewInformer::ShowClips);
    rules(5, [](const StandInPlayer& it) { return it.Name; }).Do(&PlayerViewInformer::ShowName);
    rules(6, [](const StandInPlayer& it) { return it.Kelpos; }).Do(&PlayerViewInformer::ShowKelpos);
    rules(8, [](const StandInPlayer& it) {
      return it.Health / it.MaxHealth;
    }).Do(&PlayerViewInformer::ShowHealth);
    rules(9, [](const StandInPlayer& it) { return it.IsDead; }).Do(&PlayerViewInformer::ShowLife);
  }
  void ShowName(const std::string& name) { Widget->Name->Text = name; }
  void ShowKelpos(int kelpos) { Widget->ShowKelpos(kelpos, Model->KelpoCapacity); }
  void ShowHealth(float part) { Widget->Health->FillAmount = part; }
  void ShowLife(bool isDead) { Object().SetActive(!isDead); }
  void ShowClips(float filled) {
    Widget->Clips->ClipsCount = Model->Clips;
    Widget->Clips->FilledClipsCount = filled;
  }
};

}  // namespace kelpo
