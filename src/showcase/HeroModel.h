#pragma once

#include <memory>

namespace kelpo {

struct AssetFile;
class SkeletonData;

// A hero from the front and from the back. Each side is read together from the files of its body, its
// weapons and its backpack, which its own file lists:
//
//     ["rigs_hero_base", "rigs_hero_weapons_pistol"]
struct HeroModel {
  std::shared_ptr<const SkeletonData> Front, Back;

  static std::shared_ptr<HeroModel> Read(const AssetFile& file);
};

}  // namespace kelpo
