#include <cstdlib>
#include <vector>

#include "definitions/ChestItemGenerator.h"
#include "definitions/DefinitionsDto.h"
#include "definitions/DefinitionsProtoFormatter.h"
#include "protocol/PrettyPrint.h"
#include "protocol/ProtoReader.h"

using namespace kelpo;

// Definitions that could be read must be the same after being written and read again. Using them may throw,
// but not crash.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  DefinitionsDto dto;
  try {
    dto = DefinitionsProtoFormatter::ReadDefinitions({data, size});
  } catch (const InvalidData&) {
    return 0;
  }
  const auto written = DefinitionsProtoFormatter::Format(dto);
  const DefinitionsDto again = DefinitionsProtoFormatter::ReadDefinitions(written);
  if (!(dto == again)) std::abort();
  PrettyPrint(dto);

  const auto tried = [](auto action) {
    try {
      action();
    } catch (const std::exception&) {
    }
  };
  for (const auto& settings : dto.EnemySettingsDefs) {
    for (const auto& type : settings.EnemyTypes) {
      for (const auto& kind : type.SubTypes) {
        tried([&] { kind.FormatStatsString(settings, kind.Weight); });
        tried([&] { settings.GetEnemySubType(type.Id, kind.Id); });
      }
    }
    tried([&] { settings.GetSpawnZoneCapacity(static_cast<EnemySpawnZoneSize>(settings.MaxEnemies)); });
    if (settings.HealthModifierFormula.has_value())
      settings.HealthModifierFormula->Calculate(settings.WaveCount);
  }
  ChestItemGenerator generator{Rnd(1)};
  for (const auto& chest : dto.ChestDefs) tried([&] { generator.GenerateItemsFromChest(chest); });
  return 0;
}
