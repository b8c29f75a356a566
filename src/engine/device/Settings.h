#pragma once

#include <filesystem>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

namespace kelpo {

// Settings that stay on this device between starts.
class ISettings {
 public:
  virtual ~ISettings() = default;

  // Empty if the key is missing or its value has the other type.
  virtual std::optional<std::string> FindString(const std::string& key) const = 0;
  virtual std::optional<int> FindInt(const std::string& key) const = 0;

  virtual void Set(const std::string& key, const std::string& value) = 0;
  virtual void Set(const std::string& key, int value) = 0;
  virtual void Delete(const std::string& key) = 0;
};

// Keeps the settings in a JSON file that only its owner can read. Every change is written at once. If that
// fails, a warning is logged, and the value lasts until the program ends.
class FileSettings final : public ISettings {
 public:
  explicit FileSettings(std::filesystem::path file);
  ~FileSettings() override;

  std::optional<std::string> FindString(const std::string& key) const override;
  std::optional<int> FindInt(const std::string& key) const override;
  void Set(const std::string& key, const std::string& value) override;
  void Set(const std::string& key, int value) override;
  void Delete(const std::string& key) override;

 private:
  void Save() const;

  std::filesystem::path _file;
  std::unique_ptr<nlohmann::json> _values;
};

}  // namespace kelpo
