#include <exception>
#include <span>

#include "catalogue/ResourceCatalogue.h"
#include "protocol/Json.h"

using namespace kelpo;

// Every asset that a catalogue lists can be requested, whatever the catalogue contains. The first byte says
// whether the rest is the whole archive or only its list of bundles, which the fuzzer explores faster.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  const auto rest = std::as_bytes(std::span(data + 1, size - 1));
  try {
    CatalogueFiles files;
    if (data[0] == '0') {
      files = CatalogueFiles::Read({rest.begin(), rest.end()});
    } else {
      files.PhysicalFiles =
          FromJson<List<PhysicalFile>>({reinterpret_cast<const char*>(rest.data()), rest.size()});
    }
    ResourceCatalogue catalogue(MachineKind::Linux, "German");
    catalogue.Initialize(files);
    for (const PhysicalFile& file : files.PhysicalFiles) {
      try {
        catalogue.LevelsOf(file.FileId);
      } catch (const std::exception&) {
      }
    }
  } catch (const std::exception&) {
  }
  return 0;
}
