#pragma once

#include <string>
#include <vector>

namespace kelpo {

struct LevelDef;

// The ids of all resources that a match may show or play, from its level and the definitions. Clients load
// them before it begins, because views create their graphics at once.
struct MatchResources {
  MatchResources(const LevelDef& level, bool isTutorial);

  std::vector<std::string> Scene;   // pictures and templates
  std::vector<std::string> Sounds;  // banks
  std::vector<std::string> Rigs;    // skeletons; listed once for each kind of thing that uses it

  std::vector<std::string> All() const;  // Scene, Sounds and Rigs, in this order
};

}  // namespace kelpo
