// Makes all templates, as the game does, and prints each mistake with its place.

#include <fmt/format.h>

#include <exception>
#include <filesystem>
#include <memory>
#include <vector>

#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "machine/Files.h"
#include "presentation/GameView.h"
#include "screens/Screens.h"

namespace {

using namespace kelpo;

bool IsCorrect(Bundle& bundle, const std::string& asset) {
  try {
    bundle.Load(nullptr, asset);
    return true;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return false;
  }
}

// Returns the number of templates with mistakes.
int Check(const std::filesystem::path& program, const std::filesystem::path& resources) {
  AssetLibrary library(EngineAssetTypes());
  std::vector bundles{library.Open(ReadBytes(program), program.filename())};
  for (const auto& file : std::filesystem::recursive_directory_iterator(resources)) {
    if (file.path().extension() == ".default")
      bundles.push_back(library.Open(ReadBytes(file), file.path().filename()));
  }
  int mistakes = 0;
  for (const auto& bundle : bundles) {
    for (const std::string& asset : bundle->Assets())
      mistakes += asset.ends_with(".template.json") && !IsCorrect(*bundle, asset);
  }
  return mistakes;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    fmt::print(stderr, "Usage: check_templates PROGRAM_BUNDLE RESOURCES\n");
    return 2;
  }
  RegisterScreenComponents();
  RegisterViews();
  try {
    return Check(arguments[1], arguments[2]) == 0 ? 0 : 1;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
