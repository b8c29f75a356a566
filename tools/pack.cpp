// Makes bundles of folders with plain files.

#include <fmt/format.h>

#include <exception>
#include <string_view>

#include "engine/assets/PackFolder.h"
#include "machine/Files.h"
#include "resources/PackResources.h"

namespace {

constexpr const char* Usage = R"(Usage:
pack named BUNDLE FOLDER OTHERS    one bundle of the files in FOLDER, and of what they name in OTHERS
pack server TARGET FOLDER OTHERS   all that a resource server offers, in the folder TARGET
)";

using namespace kelpo;

void Pack(std::string_view what, const std::filesystem::path& target, std::vector<ZipItem> files,
          const std::vector<ZipItem>& others) {
  if (what == "named") {
    WriteFile(target, MakeZip(WithDependencies(std::move(files), others), ZipPacking::Compressed));
  } else {
    files.insert(files.end(), others.begin(), others.end());
    PackResources(files, target);
  }
}

}  // namespace

int main(int count, char** arguments) {
  const std::string_view what = count == 5 ? arguments[1] : "";
  if (what != "named" && what != "server") {
    fmt::print(stderr, "{}", Usage);
    return 2;
  }
  try {
    Pack(what, arguments[2], ReadFolder(arguments[3]), ReadFolder(arguments[4]));
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
