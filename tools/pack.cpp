// Makes bundles of folders with plain files.

#include <fmt/format.h>

#include <exception>
#include <string_view>

#include "engine/assets/PackFolder.h"
#include "engine/machine/Files.h"
#include "resources/PackResources.h"

namespace {

constexpr const char* Usage = R"(Usage:
pack all BUNDLE FOLDER...            one bundle of all files in the folders
pack named BUNDLE FOLDER OTHERS      one of the files in FOLDER, and of what they name in OTHERS
pack server TARGET FOLDER...         all that a resource server offers, in the folder TARGET
)";

using namespace kelpo;

void Pack(std::string_view what, const std::filesystem::path& target, std::span<char*> folders) {
  std::vector<ZipItem> files = ReadFolder(folders.front());
  std::vector<ZipItem> others;
  for (char* folder : folders.subspan(1)) {
    for (ZipItem& file : ReadFolder(folder)) others.push_back(std::move(file));
  }
  if (what == "named") {
    files = WithNamed(std::move(files), others);
  } else {
    files.insert(files.end(), others.begin(), others.end());
  }
  what == "server" ? PackResources(files, target) : WriteFile(target, MakeZip(files, ZipPacking::Compressed));
}

}  // namespace

int main(int count, char** arguments) {
  const std::string_view what = count >= 4 ? arguments[1] : "";
  if (what != "all" && what != "named" && what != "server") {
    fmt::print(stderr, "{}", Usage);
    return 2;
  }
  try {
    Pack(what, arguments[2], std::span(arguments, static_cast<std::size_t>(count)).subspan(3));
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
