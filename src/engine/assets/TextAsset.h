#pragma once

#include <string>
#include <vector>

namespace kelpo {

// A text, or bytes of any kind, with a name.
struct TextAsset {
  std::string Name;
  std::string Text;
};

// Several texts as one asset.
struct TextGroupAsset {
  std::vector<TextAsset> TextAssets;
};

}  // namespace kelpo
