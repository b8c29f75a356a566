#pragma once

#include <filesystem>

#include "engine/assets/AssetLibrary.h"
#include "engine/stage/Handle.h"

namespace kelpo {

class SceneObject;
class Stage;

// A small arena to walk about in. It shows what the engine can do, until the game takes its place.
class Showcase {
 public:
  Showcase(Stage& stage, const std::filesystem::path& bundle);

 private:
  void LoadSounds();
  void Fill();
  void Wire(SceneObject& screen);
  void ListHeroes(SceneObject& screen);

  Stage& _stage;
  AssetLibrary _library;
};

}  // namespace kelpo
