#include "engine/stage/ObjectTemplate.h"

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>

#include "engine/binding/Bindings.h"
#include "engine/stage/Transform.h"
#include "machine/ReadJson.h"

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;

// Build creates all objects with their components. Then Fill sets the fields, which can refer to any object.
class TemplateReader {
 public:
  explicit TemplateReader(IAssetSource* assets) : _assets(assets) {}

  // An object that comes from another template ("Like") exists already; only what `text` says is changed.
  void Build(const Json& text, SceneObject& parent, bool isInherited = false) {
    const std::string name = text.at("Name").get<std::string>();
    SceneObject* object = isInherited ? parent.Find(name) : nullptr;
    isInherited = object != nullptr;
    if (const auto like = text.find("Like"); like != text.end()) {
      object = &FindTemplate(like->get<std::string>())->Clone(parent);
      object->SetName(name);
      isInherited = true;
    }
    if (object == nullptr) object = &parent.AddChild(name);
    _place = object->Path();
    for (const auto& [key, value] : text.items()) {
      if (key == "Active") {
        Activate(*object, value);
      } else if (key == "Layer") {
        object->SetLayer(value.get<int>());
      } else if (key == "Components") {
        for (const Json& component : value) Add(component, *object, isInherited);
      } else if (key != "Name" && key != "Like" && key != "Children") {
        throw std::runtime_error("Objects have no property \"" + key + "\".");
      }
    }
    const auto children = text.find("Children");
    if (children == text.end()) return;
    for (const Json& child : *children) Build(child, *object, isInherited);
  }

  void Fill() {
    for (const auto& [component, text] : _added) {
      for (const auto& [key, value] : text->items()) {
        if (key == "Type") continue;
        _place = component->Owner().Path() + ", " + component->Type().Name() + "." + key;
        if (key == "Enabled") {
          component->SetEnabled(value.get<bool>());
          continue;
        }
        if (Bind(*component, key, value)) continue;
        if (component->FindEvent(key) != nullptr)
          throw std::runtime_error("Events need the name of a command or property in braces.");
        AnyField* field = component->FindField(key);
        const bool isRead =
            field != nullptr && field->Read(TemplateValue(value, &component->Owner(), _assets));
        if (!isRead) throw std::runtime_error("There is no such field.");
      }
    }
  }

  const std::string& Place() const { return _place; }

 private:
  std::shared_ptr<ObjectTemplate> FindTemplate(const std::string& name) const {
    auto found = _assets == nullptr ? nullptr : _assets->Find<ObjectTemplate>(name);
    if (found == nullptr) throw std::runtime_error("There is no template \"" + name + "\".");
    return found;
  }

  // The bindings of an inactive object don't run, so its parent gets the one that activates it.
  static void Activate(SceneObject& object, const Json& value) {
    GameObjectActivationController* controller = FindController(object);
    if (value.is_boolean()) {
      if (controller != nullptr) Bind(*controller, "IsActivateTarget", value);  // removes the binding
      return object.SetActive(value.get<bool>());
    }
    if (object.Parent() == nullptr) throw std::runtime_error("The top object's \"Active\" can't be bound.");
    if (controller == nullptr) {
      controller = &object.Parent()->Add<GameObjectActivationController>();
      controller->TargetGameObject = &object;
    }
    if (!Bind(*controller, "IsActivateTarget", value))
      throw std::runtime_error("\"Active\" must be true, false or a name in braces.");
  }

  // Returns what activates the object in the template that it comes from. Null if nothing does.
  static GameObjectActivationController* FindController(const SceneObject& object) {
    if (object.Parent() == nullptr) return nullptr;
    for (auto* controller : object.Parent()->AllBelow<GameObjectActivationController>(true)) {
      if (controller->TargetGameObject() == &object) return controller;
    }
    return nullptr;
  }

  static bool Bind(Component& component, const std::string& member, const Json& value) {
    if (component.FindField(member) == nullptr && component.FindEvent(member) == nullptr) return false;
    const std::string* text = value.get_ptr<const std::string*>();
    const bool isPath = text != nullptr && Binding::IsPath(*text);
    if (isPath || component.Owner().Get<Bindings>() != nullptr)
      component.Owner().GetOrAdd<Bindings>().Add(component, member,
                                                 isPath ? text->substr(1, text->size() - 2) : "");
    return isPath;
  }

  void Add(const Json& text, SceneObject& object, bool isInherited) {
    const std::string name = text.at("Type").get<std::string>();
    const ComponentType* type = ComponentType::Find(name);
    if (type == nullptr) throw std::runtime_error("There is no component \"" + name + "\".");
    Component* there = type == &ComponentType::Of<Transform>() ? &object.Transform() : nullptr;
    for (const auto& known : object.Components()) {
      if (isInherited && &known->Type() == type) there = known.get();
    }
    _added.emplace_back(there != nullptr ? there : &object.Add(*type), &text);
  }

  IAssetSource* _assets;
  std::string _place = "the top";
  std::vector<std::pair<Component*, const Json*>> _added;
};

}  // namespace

ObjectTemplate::ObjectTemplate(std::string name, std::string_view text, IAssetSource* assets)
    : _home(std::move(name)) {
  TemplateReader reader(assets);
  try {
    const Json parsed = ReadJson(text);
    reader.Build(parsed, _home.Root());
    reader.Fill();
  } catch (const std::exception& error) {
    throw std::runtime_error("Template \"" + _home.Name() + "\", " + reader.Place() + ": " + error.what());
  }
}

}  // namespace kelpo
