#include "engine/stage/ObjectTemplate.h"

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>

#include "engine/machine/ReadJson.h"
#include "engine/stage/Transform.h"

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;

// First all objects with their components, then the fields, so that these can point at anything.
class TemplateReader {
 public:
  explicit TemplateReader(IAssetSource* assets) : _assets(assets) {}

  void Build(const Json& text, SceneObject& parent) {
    SceneObject& object = parent.AddChild(text.at("Name").get<std::string>());
    _place = object.Path();
    for (const auto& [key, value] : text.items()) {
      if (key == "Active") {
        object.SetActive(value.get<bool>());
      } else if (key == "Layer") {
        object.SetLayer(value.get<int>());
      } else if (key == "Components") {
        for (const Json& component : value) Add(component, object);
      } else if (key != "Name" && key != "Children") {
        throw std::runtime_error("An object has no \"" + key + "\".");
      }
    }
    const auto children = text.find("Children");
    if (children == text.end()) return;
    for (const Json& child : *children) Build(child, object);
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
        AnyField* field = component->FindField(key);
        const bool isRead =
            field != nullptr && field->Read(TemplateValue(value, &component->Owner(), _assets));
        if (!isRead) throw std::runtime_error("There is no such field.");
      }
    }
  }

  const std::string& Place() const { return _place; }

 private:
  void Add(const Json& text, SceneObject& object) {
    const std::string name = text.at("Type").get<std::string>();
    const ComponentType* type = ComponentType::Find(name);
    if (type == nullptr) throw std::runtime_error("There is no component \"" + name + "\".");
    Component* there = type == &ComponentType::Of<Transform>() ? &object.Transform() : nullptr;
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
