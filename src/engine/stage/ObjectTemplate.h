#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/stage/Scene.h"
#include "engine/stage/TemplateValue.h"

namespace kelpo {

// A tree of objects that is only there to be cloned, written as JSON:
//
//     {
//       "Name": "Bar",
//       "Components": [{"Type": "FillBar", "Amount": 0.5, "Filler": "Fill"}],
//       "Children": [{"Name": "Fill", "Active": false, "Layer": 2}]
//     }
//
// Fields are given by name; missing ones keep their defaults. Unknown names are errors, which say where in
// the template they are. "Like": "bar" starts from a copy of another template, whose components and children
// are changed by their types and names. Text in braces binds a field or event to a view model (Bindings.h).
class ObjectTemplate {
 public:
  // `name` appears in error messages. If `assets` is null, the template can't refer to assets.
  ObjectTemplate(std::string name, std::string_view json, IAssetSource* assets = nullptr);
  ObjectTemplate(const ObjectTemplate&) = delete;
  ObjectTemplate& operator=(const ObjectTemplate&) = delete;

  // Creates a copy of the tree under `parent`. Its components wake once the whole tree is there.
  SceneObject& Clone(SceneObject& parent) const { return Object().Clone(parent); }

  // The tree itself. It never wakes.
  const SceneObject& Object() const { return *_home.Root().Children().front(); }

 private:
  Scene _home;
};

}  // namespace kelpo
