#pragma once

#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/stage/TemplateValue.h"
#include "foundation/Value.h"
#include "machine/Zip.h"

namespace kelpo {

// The content from which an asset is made.
struct AssetFile {
  const std::string& Name;            // the path in the bundle, with its ending
  const std::vector<ZipItem>& Files;  // one file, or several if the asset is a folder
  IAssetSource& Assets;               // for the other assets that it names

  const std::vector<std::byte>& Bytes() const { return Files.front().Content; }
  std::string_view Text() const { return {reinterpret_cast<const char*>(Bytes().data()), Bytes().size()}; }
};

enum class AssetThread { Any, Main };

struct AssetType {
  std::string Ending;
  std::type_index Type;
  AssetThread Thread;
  std::function<Value(const AssetFile&)> Make;  // a std::shared_ptr of the type

  // Optional, for types that only the main thread may make. It's called on another thread before Make, and
  // does the slow part of the work there.
  std::function<void(const AssetFile&)> Prepare = nullptr;
};

// Maps the endings of file names to asset types. The longest matching ending wins: a file that ends in
// ".atlas.json" is an atlas, any other ".json" is a text.
class AssetTypes {
 public:
  template <typename T>
  void Add(std::string ending, std::function<std::shared_ptr<T>(const AssetFile&)> make,
           AssetThread thread = AssetThread::Any, std::function<void(const AssetFile&)> prepare = nullptr) {
    Add({std::move(ending), typeid(T), thread,
         [make = std::move(make)](const AssetFile& file) { return make(file); }, std::move(prepare)});
  }

  // Adds a settings record: a struct that lists its members (see TemplateValue.h), stored as a JSON object. A
  // member can be another asset, given by its name.
  template <RecordOfMembers T>
  void AddRecord(std::string ending) {
    Add<T>(std::move(ending), [](const AssetFile& file) {
      auto record = std::make_shared<T>();
      ReadRecord(file, [&](const TemplateValue& value) { value.Read(*record); });
      return record;
    });
  }

  // Adds a type whose objects are parts of other assets, such as the sprites of an atlas. The function gets a
  // name and returns null if there is no such part.
  template <typename T>
  void AddPart(std::function<std::shared_ptr<T>(IAssetSource&, const std::string&)> find) {
    _parts[typeid(T)] = [find = std::move(find)](IAssetSource& assets, const std::string& name) {
      auto found = find(assets, name);
      return found != nullptr ? Value(std::move(found)) : Value();
    };
  }

  const AssetType* Find(std::string_view file) const;  // null for an unknown ending
  Value FindPart(const std::type_info& type, IAssetSource& assets, const std::string& name) const;

 private:
  void Add(AssetType type);
  static void ReadRecord(const AssetFile& file, const std::function<void(const TemplateValue&)>& read);

  std::vector<AssetType> _types;  // the longest ending first
  std::unordered_map<std::type_index, std::function<Value(IAssetSource&, const std::string&)>> _parts;
};

}  // namespace kelpo
