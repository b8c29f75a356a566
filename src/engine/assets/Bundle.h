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
#include "engine/machine/Zip.h"
#include "engine/stage/TemplateValue.h"
#include "foundation/FixedConcurrentQueue.h"
#include "foundation/Value.h"

namespace kelpo {

class Bundle;

// Those that another thread was the last to need. They wait for the main one: templates can only end there.
using LeftBundles = FixedConcurrentQueue<std::unique_ptr<Bundle>>;

struct Asset {
  std::string File;
  const AssetType* Type;
  std::vector<std::string> Parts = {};  // files of the archive
  Value Object = {};
  std::thread::id Maker = {};  // nobody when it's there, or not asked for

  std::string_view Name() const {
    return std::string_view(File).substr(0, File.size() - Type->Ending.size());
  }
};

// What all bundles of a library know. The lock is for these tables and those of the bundles, never held
// while something is read or made: so nobody waits but for the very asset that he wants.
struct OpenBundles {
  AssetTypes Types;
  std::thread::id MainThread = std::this_thread::get_id();

  std::mutex Lock;
  std::vector<std::weak_ptr<Bundle>> All;
  std::condition_variable IsMade;
  std::unordered_map<std::thread::id, const Asset*> Awaited;  // by whom
  std::weak_ptr<LeftBundles> Left;
};

// Another thread came to an asset that only the main thread may make and hold.
class NeedsMainThread : public std::runtime_error {
 public:
  explicit NeedsMainThread(const std::string& file)
      : std::runtime_error("Only the main thread gets \"" + file + "\".") {}
};

// A file with named, typed assets: a zip archive of plain files. The ending of a file says what is in
// it, the rest of its path is the asset's name: "heroes/base.atlas.json" holds the atlas "heroes/base".
// Assets of different types may have the same name; the whole name of the file is never mistaken. A
// folder with an ending of its own, as "steps.group/", is one asset. Other files are left alone.
//
// An asset is made when somebody first asks for it, and stays as long as the bundle, or whoever holds it.
class Bundle final : public IAssetSource {
 public:
  Bundle(std::vector<std::byte> file, std::string name, std::shared_ptr<OpenBundles> others);

  const std::string& Name() const { return _name; }
  std::vector<std::string> Assets() const;  // by their files, in their order

  // An error when there is no such asset, or when it's broken. Other assets that it names may stand in
  // any open bundle; this one comes first.
  template <typename T>
  std::shared_ptr<T> Load(std::string_view asset) {
    return Load(&typeid(T), asset).template As<std::shared_ptr<T>>();
  }
  Value Load(const std::type_info* type, std::string_view asset);  // null: of any type

  Value FindAsset(const std::type_info& type, std::string_view name) override;

 private:
  // These let go of the lock while they make an asset.
  using Locked = std::unique_lock<std::mutex>;
  Value Find(const std::type_info* type, std::string_view name, Locked& lock);  // empty if it isn't here
  Value Get(std::shared_ptr<Asset> asset, Locked& lock);
  Value Make(const Asset& asset);
  bool IsRefused(const Asset& asset) const;  // to this thread

  std::string _name;
  std::shared_ptr<OpenBundles> _others;
  const ZipReader _zip;
  std::vector<std::shared_ptr<Asset>> _assets;
};

}  // namespace kelpo
