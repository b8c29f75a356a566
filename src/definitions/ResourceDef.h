#pragma once

#include "definitions/BaseDef.h"
#include "protocol/ResourceType.h"

namespace kelpo {

// A resource. Id is equal to the number of Type.
struct ResourceDef : BaseDef {
  ResourceType Type{};
  Optional<DescriptiveInfo> Info;

  RECORD(ResourceDef, "Brantix.Common.StaticData.Models", Id, Name, Type, Info)
};

ENUMERATION(ResourceExpireType, "Brantix.Common.StaticData", Regular = 0)

struct ResourceExpireConfig {
  ResourceType ResourceExpireId{};
  ResourceExpireType ExpireType{};
  TimeSpan Period{};

  RECORD(ResourceExpireConfig, "Brantix.Common.StaticData", ResourceExpireId, ExpireType, Period)
};

// When resources expire. Only the servers read it.
struct ResourceExpire {
  Map<ResourceType, List<ResourceType>> BindResources;
  List<ResourceExpireConfig> Expires;

  RECORD(ResourceExpire, "Brantix.Common.StaticData", BindResources, Expires)
};

}  // namespace kelpo
