#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <random>

#include "engine/EngineComponents.h"
#include "engine/input/UserInput.h"
#include "engine/picture/Device.h"
#include "engine/picture/Sprite.h"
#include "engine/skeleton/SkeletonReader.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/Canvas.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

constexpr const char* Types[] = {
    "RectTransform", "Camera",         "SpriteRenderer",  "LineRenderer",     "MeshRenderer",
    "TextRenderer",  "ParticleSystem", "SortingGroup",    "SkeletonRenderer", "SkeletonAnimation",
    "Canvas",        "CanvasGroup",    "ClipArea",        "LayoutGroup",      "LayoutElement",
    "Picture",       "Label",          "Button",          "Toggle",           "Dropdown",
    "ScrollView",    "TextField",      "SkeletonGraphic", "VideoPlayer",      "KeyHold",
    "Animator",      "LongPressEvent", "VirtualJoystick", "RichTextInput",
};

// Values for fields of every type, valid and invalid ones.
constexpr const char* Values[] = {
    "true",
    "false",
    "0",
    "1",
    "-1",
    "3",
    "40",
    "0.5",
    "-1e9",
    "1e9",
    "[0, 0]",
    "[1, 1]",
    "[300, -20]",
    "[0, 0, 0]",
    "[5, 1, 2]",
    "\".\"",
    "\"..\"",
    "\"A\"",
    "\"B\"",
    "\"/A\"",
    "\"../B\"",
    "\"#FF8000\"",
    "\"Grid\"",
    "\"Column\"",
    "\"Tiled\"",
    "\"Sliced\"",
    "\"ClipGauge\"",
    "\"Clock\"",
    "\"Cone\"",
    "[]",
    R"(["A", "B"])",
    "[[0, 0], [2, 1]]",
    R"([{"Name": "A", "When": "B", "Is": 0, "Seconds": 0, "IsLooped": true, "AtEnd": "B.C",
         "Tracks": [{"Field": "Transform.LocalPosition.x", "Keys": [{}, {"Time": 1, "Value": 9}]}]}])",
};

class Assets final : public IAssetSource {
 public:
  Value FindAsset(const std::type_info& type, std::string_view) override {
    if (type == typeid(Sprite)) return Sprite::Whole(Texture::White());
    if (type != typeid(SkeletonData)) return {};
    const auto data = std::make_shared<SkeletonData>();
    ReadSkeleton(R"({"bones": [{"name": "A"}], "slots": [{"name": "A", "bone": "A"}],
                     "animations": {"A": {"bones": {"A": {"angle": [[0, 0], [1, 90]]}}}}})",
                 "any", {}, 1, *data);
    return data;
  }
};

class RandomTree : public testing::TestWithParam<unsigned> {
 protected:
  std::size_t Random(std::size_t count) { return _random() % count; }

  void AddObject() {
    SceneObject& child = _objects[Random(_objects.size())]->AddChild(Random(2) == 0 ? "A" : "B");
    _objects.emplace_back(&child);
    for (const char* type : {"RectTransform", "Picture"})
      SetRandomFields(child.Add(*ComponentType::Find(type)));
    for (std::size_t i = 0; i < 3; ++i)
      SetRandomFields(child.Add(*ComponentType::Find(Types[Random(std::size(Types))])));
  }

  void SetRandomFields(Component& component) {
    for (std::size_t i = 0; i < component.Type().MemberCount(); ++i) {
      auto* field = dynamic_cast<AnyField*>(&component.Type().Member(component, i));
      for (int tries = 0; field != nullptr && tries < 3; ++tries) {
        try {
          const auto json = nlohmann::ordered_json::parse(Values[Random(std::size(Values))]);
          field->Read(TemplateValue(json, &component.Owner(), &_assets));
        } catch (const std::exception&) {  // no value for this field
        }
      }
    }
  }

  void ListenToEvents(Component& component) {
    for (std::size_t i = 0; i < component.Type().MemberCount(); ++i) {
      auto* event = dynamic_cast<AnyComponentEvent*>(&component.Type().Member(component, i));
      if (event != nullptr) event->ListenAny(&component, [this](const Value&) { ChangeRandomObject(); });
    }
  }

  void ChangeRandomObject() {
    const auto any = _objects[Random(_objects.size())];
    if (!any || any->Parent() == nullptr) return;
    const std::size_t what = Random(10);
    if (what == 0) any->DestroyNow();
    if (what == 1) any->SetActive(!any->IsActive());
  }

  void SendRandomInput() {
    const auto place = [this] { return static_cast<float>(Random(64)); };
    auto& input = _stage.The<UserInput>();
    for (int finger = 0; finger < 4; ++finger) {
      const Vector2 start{place(), place()};
      input.SetTouch({finger, TouchPhase::Began, start});
      input.SetTouch(
          {finger, static_cast<TouchPhase>(Random(5)), Random(2) == 0 ? start : Vector2{place(), place()}});
    }
    input.SetKey(Random(2) == 0 ? "A" : "Backspace", Random(2) == 0);
    input.Scroll({0, 1});
    input.Type("x");
  }

  std::minstd_rand _random{GetParam() + 1};
  Device _screen{"test", 64, 64, true};
  Assets _assets;
  std::vector<Handle<SceneObject>> _objects;
  Stage _stage;
};

// Templates come from files. Wrong ones may look odd and fill the log, but must not crash the game.
TEST_P(RandomTree, SurvivesInvalidFieldsAndRandomInput) {
  RegisterEngineComponents();
  SceneObject& top = _stage.Add("Top");
  top.SetActive(false);
  top.Add<Canvas>().Reference = {200, 200};  // so that most things can be touched
  _objects.emplace_back(&top);
  for (int i = 0; i < 20; ++i) AddObject();

  SceneObject& copy = top.Clone(_stage.ActiveScene().Root());
  for (SceneObject* tree : {&top, &copy}) {
    for (Component* component : tree->AllBelow<Component>(true)) ListenToEvents(*component);
    tree->SetActive(true);
  }
  for (int frame = 0; frame < 20; ++frame) {
    SendRandomInput();
    _stage.RunFrame(50ms);
    if (const auto any = _objects[Random(_objects.size())]; any && any != &top) any->Destroy();
  }
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomTree, testing::Range(0u, unsigned(Times(20))));

}  // namespace
}  // namespace kelpo
