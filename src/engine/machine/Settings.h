#pragma once

#include <filesystem>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

namespace kelpo {

// What the device remembers from one start to the next.
class ISettings {
 public:
  virtual ~ISettings() = default;

  // Nothing when the key is missing, or has a value of the other kind.
  virtual std::optional<std::string> FindString(const std::string& key) const = 0;
  virtual std::optional<int> FindInt(const std::string& key) const = 0;

  virtual void Set(const std::string& key, const std::string& value) = 0;
  virtual void Set(const std::string& key, int value) = 0;
  virtual void Delete(const std::string& key) = 0;
};

// Keeps them in a JSON file that only its owner can read. Every change is written at once; if that fails,
// the log tells, and the value holds until the end.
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
