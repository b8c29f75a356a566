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
// A field goes by its name; one that isn't given keeps its default. Only names that the program
// knows are taken: what isn't understood is an error that tells where it stands.
class ObjectTemplate {
 public:
  // The name is for errors. Without a source the template can't name assets.
  ObjectTemplate(std::string name, std::string_view json, IAssetSource* assets = nullptr);
  ObjectTemplate(const ObjectTemplate&) = delete;
  ObjectTemplate& operator=(const ObjectTemplate&) = delete;

  // A new tree under the parent. Its components wake when all of it stands.
  SceneObject& Clone(SceneObject& parent) const { return Object().Clone(parent); }

  // The tree itself. It never wakes.
  const SceneObject& Object() const { return *_home.Root().Children().front(); }

 private:
  Scene _home;
};

}  // namespace kelpo
