#include "ui/UIComponents.h"

#include "engine/binding/Bindings.h"
#include "ui/CollectionBinding.h"
#include "ui/GameObjectGroupActivationController.h"
#include "ui/events/GameEventComponents.h"
#include "ui/events/GameViewEvents.h"
#include "ui/widgets/Bounce.h"
#include "ui/widgets/EffectSettings.h"
#include "ui/widgets/GraphicColorChanger.h"
#include "ui/widgets/HighlightWidgets.h"
#include "ui/widgets/PlaceWidgets.h"
#include "ui/widgets/Preloader.h"
#include "ui/widgets/RectImage.h"
#include "ui/widgets/ScreenAnimations.h"
#include "ui/widgets/ScrollToIndex.h"

namespace kelpo {

void RegisterUIComponents() {
  RegisterGameViewEvents();
  ComponentType::Register<DataSource, CollectionBinding, Template, GameObjectGroupActivationController>();
  ComponentType::Register<GameEventOnButtonClick, GameEventOnEnable>();
  ComponentType::Register<Bounce, GraphicColorChanger, HighlightGraphicWidget, HighlightImageWidget,
                          HighlightRichTextWidget, HorizontalScrollToIndex, VerticalScrollToIndex,
                          MoveInParentWidget, OrderedWidget, ProgressBarWidget, RectImage>();
  ComponentType::Register<Preloader, AnimationEventHandlerController, AnimatorParameterBinding,
                          MatchResultsScreenAnimations, BubbleGun, LaserGun>();
}

}  // namespace kelpo
