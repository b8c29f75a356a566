#pragma once

#include <cstdint>

#include "protocol/Record.h"

namespace kelpo {

// What is looked up by id. Its records travel with Id and Name first.
struct BaseDef {
  std::int32_t Id = 0;
  String Name;
};

// How something is shown to the player: Name and Description are keys of texts, Icon is "Folder/Name" (of a
// drop only the name), PickSound ends the name of the sound of picking it up.
struct DescriptiveInfo {
  String Name;
  String Description;
  String Icon;
  String PickSound;
  String ArsenalSound = "DefaultArsenalItem";

  RECORD(DescriptiveInfo, "Brantix.Common.StaticData.Models", Name, Description, Icon, PickSound,
         ArsenalSound)
};

}  // namespace kelpo
