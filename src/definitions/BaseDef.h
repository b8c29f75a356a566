#pragma once

#include <cstdint>
#include <string>

#include "protocol/Record.h"

namespace kelpo {

// Base of all definitions with an id. Id and Name are encoded first.
struct BaseDef {
  std::int32_t Id = 0;
  String Name;

  std::string ToText() const { return "{Id: " + std::to_string(Id) + ", Name: " + Name + "}"; }
};

// How a thing is presented to the player. Name and Description are keys of texts. Icon is "Folder/Name", for
// a drop only the name. PickSound is the last part of the name of the sound for picking it up.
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
