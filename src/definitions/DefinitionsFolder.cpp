#include "definitions/DefinitionsFolder.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <set>

#include "definitions/DefinitionsDto.h"
#include "protocol/Json.h"

namespace kelpo {
namespace {

// Errors don't name the folder: the server reads a copy of it, which the next build replaces.
void ReadFile(const std::filesystem::path& folder, const std::filesystem::path& name, const Form& form,
              void* value) {
  std::ifstream file(folder / name, std::ios::binary);
  if (!file) throw InvalidJson(fmt::format("Can't read {}", (folder / name).string()));
  const std::string json(std::istreambuf_iterator<char>(file), {});
  try {
    ReadJson(json, form, value, UnknownMembers::Refuse);
  } catch (const InvalidJson& e) {
    throw InvalidJson(fmt::format("{}: {}", name.string(), e.what()));
  }
}

// Editors keep copies beside the files that they change, such as "1-Garden.json~" or ".1-Garden.json.swp".
bool IsCopyOfEditor(const std::filesystem::path& path) {
  return path.extension() != ".json" || path.filename().string().starts_with('.');
}

void ReadItems(const std::filesystem::path& folder, const std::filesystem::path& name, const Form& list,
               void* holder) {
  std::set<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder / name)) {
    if (!IsCopyOfEditor(entry.path())) files.insert(name / entry.path().filename());
  }

  list.holder->clear(holder, true);
  for (const auto& file : files) ReadFile(folder, file, *list.item, list.holder->append(holder));
}

}  // namespace

DefinitionsDto ReadDefinitionsFolder(const std::filesystem::path& folder) {
  const auto& members = FormOf<DefinitionsDto>().members;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    const auto isFor = [&](const Form::Member& member) { return entry.path().stem() == member.name; };
    if (std::ranges::any_of(members, isFor)) continue;
    if (!entry.is_directory() && IsCopyOfEditor(entry.path())) continue;
    throw InvalidJson(fmt::format("{} is not a definitions file", entry.path().string()));
  }

  DefinitionsDto dto;
  for (const Form::Member& member : members) {
    if (std::filesystem::is_directory(folder / member.name)) {
      ReadItems(folder, member.name, *member.form, member.In(&dto));
    } else {
      ReadFile(folder, std::string(member.name) + ".json", *member.form, member.In(&dto));
    }
  }
  return dto;
}

}  // namespace kelpo
