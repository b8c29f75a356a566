#include "engine/EngineComponents.h"

#include "engine/layout/LayoutGroup.h"
#include "engine/motion/Animator.h"
#include "engine/picture/Camera.h"
#include "engine/picture/LineRenderer.h"
#include "engine/picture/MeshRenderer.h"
#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SortingGroup.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/TextRenderer.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/ClipArea.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/KeyHold.h"
#include "engine/widgets/LongPressEvent.h"
#include "engine/widgets/MouseHold.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/RichTextInput.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/VideoPlayer.h"
#include "engine/widgets/VirtualJoystick.h"

namespace kelpo {

void RegisterEngineComponents() {
  ComponentType::Register<Transform, RectTransform>();
  ComponentType::Register<Camera, SpriteRenderer, LineRenderer, MeshRenderer, TextRenderer, ParticleSystem,
                          SortingGroup>();
  ComponentType::Register<SkeletonAnimation, SkeletonRenderer, SkeletonGraphic>();
  ComponentType::Register<Canvas, CanvasGroup, ClipArea, LayoutGroup, LayoutElement>();
  ComponentType::Register<Picture, Label, Button, Toggle, Dropdown, ScrollView, TextField, RichTextInput,
                          VideoPlayer, KeyHold, MouseHold, LongPressEvent, VirtualJoystick>();
  ComponentType::Register<Animator>();
}

}  // namespace kelpo
