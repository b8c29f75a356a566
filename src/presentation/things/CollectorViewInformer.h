#pragma once

#include "presentation/View.h"
#include "presentation/informers/CollectorInformerWidget.h"
#include "presentation/things/CollectorView.h"

namespace kelpo {

// Shows above a collector how much room for kelpos is left.
class CollectorViewInformer final : public AnyView {
 public:
  Property<class CollectorView*> CollectorView{this, "CollectorView"};

  std::string TemplateName() const override { return "prefabs_informers_collectorinformer"; }

 private:
  Child<CollectorInformerWidget> Widget{this};

  void OnStart() override { Object().SetParent(&CollectorView->Object(), Keep::LocalPlace); }
  void Rules(ListenerContext& context) override {
    const ViewRules rules(*this, context);
    rules(1, [](const CollectorViewInformer& it) {
      const Collector* collector = it.CollectorView->Model();
      return collector != nullptr ? collector->Progress() : 0;
    }).Do([this](float progress) { Widget->FillAmount = progress; });
    rules(2, [](const CollectorViewInformer& it) {
      return it.CollectorView->Model() != nullptr;  // null: it is disappearing
    }).Do([this](bool isShown) { Object().SetActive(isShown); });
  }
};

}  // namespace kelpo
