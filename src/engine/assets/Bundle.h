#pragma once

#include <condition_variable>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/assets/AssetTypes.h"
#include "engine/stage/TemplateValue.h"
#include "foundation/FixedConcurrentQueue.h"
#include "foundation/Value.h"
#include "machine/Zip.h"

namespace kelpo {

class Bundle;

// Bundles whose last owner was another thread. The main thread destroys them, as templates can only be
// destroyed there.
using ReleasedBundles = FixedConcurrentQueue<std::unique_ptr<Bundle>>;

struct Asset {
  std::string File;
  const AssetType* Type;
  std::vector<std::string> Parts = {};  // files of the archive
  Value Object = {};
  std::thread::id Maker = {};  // the thread that is making the asset now, if any

  std::string_view Name() const {
    return std::string_view(File).substr(0, File.size() - Type->Ending.size());
  }
};

// Shared by all bundles of a library. The lock guards these tables and those of the bundles. It isn't held
// while an asset is read or made, so a thread waits only for assets that it needs itself.
struct OpenBundles {
  AssetTypes Types;
  std::thread::id MainThread = std::this_thread::get_id();

  std::mutex Lock;
  std::vector<std::weak_ptr<Bundle>> All;
  std::condition_variable IsMade;
  std::unordered_map<std::thread::id, const Asset*> Awaited;  // the asset for which each waiting thread waits
  std::weak_ptr<ReleasedBundles> Released;
};

// Thrown when another thread needs an asset that only the main thread may make and hold.
class NeedsMainThread : public std::runtime_error {
 public:
  explicit NeedsMainThread(const std::string& file)
      : std::runtime_error("Only the main thread can load \"" + file + "\".") {}
};

// A file with named, typed assets: a zip archive of plain files. The ending of a file says what is in it, the
// rest of its path is the asset's name: "heroes/base.atlas.json" holds the atlas "heroes/base". Assets of
// different types may have the same name; the file's whole name is unambiguous. A folder with an ending of
// its own, such as "steps.group/", is one asset. Files with unknown endings are ignored.
//
// An asset is made when it is first requested. It lives as long as the bundle, or as a std::shared_ptr to it.
class Bundle final : public IAssetSource {
 public:
  Bundle(std::vector<std::byte> file, std::string name, std::shared_ptr<OpenBundles> others);

  const std::string& Name() const { return _name; }
  std::vector<std::string> Assets() const;  // file names, in the archive's order

  // Throws if the asset is missing or broken. Other assets that it names are searched in this bundle first,
  // then in all other open ones.
  template <typename T>
  std::shared_ptr<T> Load(std::string_view asset) {
    return Load(&typeid(T), asset).template As<std::shared_ptr<T>>();
  }
  Value Load(const std::type_info* type, std::string_view asset);  // null: of any type

  Value FindAsset(const std::type_info& type, std::string_view name) override;

 private:
  // These release the lock while they make an asset.
  using Locked = std::unique_lock<std::mutex>;
  Value Find(const std::type_info* type, std::string_view name, Locked& lock);  // empty if it isn't here
  Value Get(std::shared_ptr<Asset> asset, Locked& lock);
  Value Make(const Asset& asset);
  bool IsOnWrongThread(const Asset& asset) const;  // the asset needs the main thread, and this is another

  std::string _name;
  std::shared_ptr<OpenBundles> _others;
  const ZipReader _zip;
  std::vector<std::shared_ptr<Asset>> _assets;
};

}  // namespace kelpo
