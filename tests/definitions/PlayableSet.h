#pragma once

#include "definitions/BaseDataFacade.h"
#include "definitions/DefinitionsDto.h"
#include "definitions/DefinitionsFolder.h"

namespace kelpo {

// The definitions that come with the game, for tests that need some to play with.
inline const DefinitionsDto& PlayableSet() {
  static const DefinitionsDto set = ReadDefinitionsFolder("content/definitions");
  return set;
}

// Makes them the ones that hold.
inline const BaseDataFacade& UsePlayableSet() {
  BaseDataFacade::InitFromDto(PlayableSet());
  return BaseDataFacade::Instance();
}

}  // namespace kelpo
