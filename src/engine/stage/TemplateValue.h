#pragma once

#include <cstddef>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/stage/Handle.h"
#include "engine/stage/IAssetSource.h"
#include "foundation/Color.h"
#include "foundation/Enumeration.h"
#include "foundation/Rect.h"
#include "foundation/Value.h"
#include "foundation/Vector2.h"
#include "foundation/Vector3.h"

namespace kelpo {

class SceneObject;

// A small struct that fields can hold lists its members for a visitor:
//
//     struct NamedColor {
//       std::string Name;
//       Color Tint;
//       void Members(auto&& member) { member("Name", Name), member("Tint", Tint); }
//     };
template <typename T>
concept RecordOfMembers = requires(T& record) { record.Members([](const char*, auto&) {}); };

// One value of a template, as a component's field reads it. Read throws if the value doesn't fit the type.
class TemplateValue {
 public:
  // With a null `object`, as in settings files, it can't refer to other objects.
  TemplateValue(const nlohmann::ordered_json& json, SceneObject* object, IAssetSource* assets)
      : _json(json), _object(object), _assets(assets) {}

  void Read(bool& value) const;
  void Read(int& value) const;
  void Read(float& value) const;
  void Read(std::string& value) const;
  void Read(Vector2& value) const;  // [x, y]
  void Read(Vector3& value) const;  // [x, y, z]; [x, y] keeps z
  void Read(Rect& value) const;     // [x, y, width, height]
  void Read(Color& value) const;    // "#RRGGBB" or "#RRGGBBAA"

  // "Bar/Fill" stands below the component's own object, "../Grip" beside it, "/Panel" below the root
  // of the template; "." is the own object.
  void Read(Handle<SceneObject>& value) const;

  // A component is given by the path of its object.
  template <typename T>
  void Read(Handle<T>& value) const {
    value = Handle<T>(
        ComponentWhere([](const StageItem& item) { return dynamic_cast<const T*>(&item) != nullptr; }));
  }

  // An asset is given by its name in the IAssetSource.
  template <typename T>
  void Read(std::shared_ptr<T>& value) const {
    using Asset = std::shared_ptr<std::remove_const_t<T>>;
    value = FindAsset(typeid(std::remove_const_t<T>)).template As<Asset>();
  }

  template <typename T>
  void Read(std::vector<T>& values) const {
    values.resize(Size());
    for (std::size_t i = 0; i < values.size(); ++i) Item(i).Read(values[i]);
  }

  // A value of an ENUMERATION is given by its name.
  template <typename T>
    requires std::is_enum_v<T>
  void Read(T& value) const {
    value = static_cast<T>(NumberIn(TextOfEnumeration(T{})));
  }

  template <RecordOfMembers T>
  void Read(T& record) const {
    std::vector<std::string_view> names;
    record.Members([&](const char* name, auto& member) {
      names.emplace_back(name);
      if (Has(name)) Member(name).Read(member);
    });
    CheckNames(names);
  }

 private:
  std::size_t Size() const;
  TemplateValue Item(std::size_t index) const;
  bool Has(const char* name) const;
  TemplateValue Member(const char* name) const;
  void CheckNames(const std::vector<std::string_view>& known) const;  // throws if it has any other member

  SceneObject& Object() const;
  AnyHandle ComponentWhere(bool (*fits)(const StageItem&)) const;
  Value FindAsset(const std::type_info& type) const;
  std::int32_t NumberIn(EnumerationText enumeration) const;
  float Number(std::size_t index) const;

  const nlohmann::ordered_json& _json;
  SceneObject* _object;
  IAssetSource* _assets;
};

// After a tree was copied: redirects every handle in the value from the original tree to the copy.
template <typename T>
void FollowCopies(T& value) {
  if constexpr (std::is_base_of_v<AnyHandle, T>) {
    value.FollowCopy();
  } else if constexpr (RecordOfMembers<T>) {
    value.Members([](const char*, auto& member) { FollowCopies(member); });
  }
}
template <typename T>
void FollowCopies(std::vector<T>& values) {
  if constexpr (std::is_class_v<T>) {
    for (T& value : values) FollowCopies(value);
  }
}

}  // namespace kelpo
