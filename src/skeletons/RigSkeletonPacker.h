#pragma once

#include <map>
#include <memory>
#include <string>

#include "resources/ResourceManager.h"
#include "skeletons/RigSkeleton.h"

namespace kelpo {

// What all skeletons of one key share. It holds the resources that it is made of.
struct RigSkeletonPackResult {
  std::optional<RigSide> Front, Back;
  std::shared_ptr<Disposable> Resources;
};

// Builds the data of skeletons, for RigSkeletonManager. A hero's data is merged from the files of the body
// and the equipment, and gets one skin with everything that the hero can show.
class RigSkeletonPacker {
 public:
  using Result = std::shared_ptr<const RigSkeletonPackResult>;

  explicit RigSkeletonPacker(ResourceManager& resources) : _resources(resources) {}

  // Loads the resources, builds the data, and passes it to the notifier.
  void Pack(const std::shared_ptr<const IRigSkeletonDescriptor>& descriptor,
            const std::shared_ptr<Notifier>& notifier);

  // Null when something isn't loaded yet.
  Result TryPackNow(const IRigSkeletonDescriptor& descriptor);

 private:
  Result Make(const IRigSkeletonDescriptor& descriptor, std::shared_ptr<Disposable> resources);
  RigSide MakeSide(const PlayerRigSkeletonDescriptor& hero, bool isFront);
  void Read(const std::string& resource, const char* side, SkeletonData& data);

  ResourceManager& _resources;
  std::map<std::string, std::shared_ptr<const SkeletonData>> _bodies;  // by resource and side
};

}  // namespace kelpo
