#include "engine/stage/TemplateValue.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/stage/SceneObject.h"
#include "foundation/ParseColor.h"

namespace kelpo {

void TemplateValue::Read(bool& value) const { _json.get_to(value); }
void TemplateValue::Read(int& value) const { _json.get_to(value); }
void TemplateValue::Read(float& value) const { _json.get_to(value); }
void TemplateValue::Read(std::string& value) const { _json.get_to(value); }

void TemplateValue::Read(Vector2& value) const { value = {Number(0), Number(1)}; }
void TemplateValue::Read(Vector3& value) const {
  value = {Number(0), Number(1), Size() > 2 ? Number(2) : value.z};
}
void TemplateValue::Read(Rect& value) const { value = Rect{Number(0), Number(1), Number(2), Number(3)}; }

void TemplateValue::Read(Color& value) const {
  const auto text = _json.get<std::string>();
  const auto color = ParseColor(text);
  if (!color)
    throw std::runtime_error("\"" + text + "\" isn't a colour such as \"#FF8000\" or \"#FF800080\".");
  value = *color;
}

void TemplateValue::Read(Handle<SceneObject>& value) const { value = &Object(); }

SceneObject& TemplateValue::Object() const {
  const auto path = _json.get<std::string>();
  if (SceneObject* object = _object != nullptr ? _object->Find(path) : nullptr) return *object;
  throw std::runtime_error("There is no object \"" + path + "\".");
}

AnyHandle TemplateValue::ComponentWhere(bool (*fits)(const StageItem&)) const {
  for (const auto& component : Object().Components()) {
    if (fits(*component)) return AnyHandle(component.get());
  }
  throw std::runtime_error("The object " + _json.dump() + " has no such component.");
}

Value TemplateValue::FindAsset(const std::type_info& type) const {
  const auto name = _json.get<std::string>();
  Value asset = _assets == nullptr ? Value() : _assets->FindAsset(type, name);
  if (asset.IsEmpty()) throw std::runtime_error("There is no asset \"" + name + "\".");
  return asset;
}

std::int32_t TemplateValue::NumberIn(EnumerationText enumeration) const {
  const auto name = _json.get<std::string>();
  for (const Enumerator& enumerator : EnumeratorsIn(enumeration)) {
    if (enumerator.name == name) return enumerator.number;
  }
  throw std::runtime_error("\"" + name + "\" isn't one of the allowed names.");
}

std::size_t TemplateValue::Size() const {
  return _json.get_ref<const nlohmann::ordered_json::array_t&>().size();
}
float TemplateValue::Number(std::size_t index) const { return _json.at(index).get<float>(); }
TemplateValue TemplateValue::Item(std::size_t index) const { return {_json.at(index), _object, _assets}; }
bool TemplateValue::Has(const char* name) const { return _json.contains(name); }
TemplateValue TemplateValue::Member(const char* name) const { return {_json.at(name), _object, _assets}; }

void TemplateValue::CheckNames(const std::vector<std::string_view>& known) const {
  for (const auto& [name, value] : _json.get_ref<const nlohmann::ordered_json::object_t&>()) {
    if (std::ranges::find(known, name) == known.end())
      throw std::runtime_error("It has no member \"" + name + "\".");
  }
}

}  // namespace kelpo
