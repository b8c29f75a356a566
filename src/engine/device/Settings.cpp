#include "engine/device/Settings.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "foundation/LogManager.h"
#include "machine/Files.h"

namespace kelpo {

using nlohmann::json;

// A damaged file is renamed, not deleted, and the game starts without settings.
FileSettings::FileSettings(std::filesystem::path file)
    : _file(std::move(file)), _values(std::make_unique<json>(json::object())) {
  if (!std::filesystem::exists(_file)) return;
  try {
    json values = json::parse(ReadText(_file));
    if (!values.is_object()) throw std::runtime_error("The file isn't a JSON object.");
    *_values = std::move(values);
  } catch (const std::exception& error) {
    std::filesystem::path aside = _file;
    aside += ".broken";
    Warn(LogOf<FileSettings>(),
         fmt::format(
             "The settings in \"{}\" can't be read. Starting without them and renaming the file to \"{}\".",
             _file.string(), aside.string()),
         error);
    std::error_code ignored;
    std::filesystem::rename(_file, aside, ignored);
  }
}

FileSettings::~FileSettings() = default;

std::optional<std::string> FileSettings::FindString(const std::string& key) const {
  const auto found = _values->find(key);
  if (found == _values->end() || !found->is_string()) return std::nullopt;
  return found->get<std::string>();
}

std::optional<int> FileSettings::FindInt(const std::string& key) const {
  const auto found = _values->find(key);
  if (found == _values->end() || !found->is_number_integer()) return std::nullopt;
  return found->get<int>();
}

void FileSettings::Set(const std::string& key, const std::string& value) {
  (*_values)[key] = value;
  Save();
}

void FileSettings::Set(const std::string& key, int value) {
  (*_values)[key] = value;
  Save();
}

void FileSettings::Delete(const std::string& key) {
  if (_values->erase(key) > 0) Save();
}

void FileSettings::Save() const {
  try {
    WriteFile(_file, _values->dump(2, ' ', false, json::error_handler_t::replace), FileAccess::Owner);
  } catch (const std::exception& error) {
    Warn(LogOf<FileSettings>(), "The settings can't be saved.", error);
  }
}

}  // namespace kelpo
