#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "definitions/DefValidators.h"
#include "definitions/DefinitionsDto.h"

namespace kelpo {
namespace {

struct Limit {
  std::string_view Path;  // path to the numbers, through all items of lists; "Count" is the length of a list
  double Min, Max;
};

constexpr double NoMinimum = std::numeric_limits<double>::lowest();

// These limits are far above any playable value. An attribute's name in a path selects only its entries.
constexpr Limit Limits[] = {
    {"ScheduleLocationDefs.LocationIds.Count", 1, 10'000},
    {"WeaponDefs.Count", 1, 10'000},
    {"SkinDefs.Count", 1, 10'000},
    {"CommonSettings.SpritePixelsPerUnit", 1, 10'000},
    {"LevelDefs.Rect.width", 0, 1000},
    {"LevelDefs.Rect.height", 0, 1000},
    {"LevelDefs.Objects.Count", 0, 10'000},
    {"LevelDefs.EnemySpawnZones.Count", 0, 1000},
    {"LevelDefs.CollectorSpawnZones.Count", 0, 1000},
    {"LevelDefs.Collectors.Count", 0, 1000},
    {"ObstacleDefs.Polygon.Points.Count", 0, 1000},
    {"EnemySettingsDefs.MaxEnemies", -1, 1000},
    {"EnemySettingsDefs.SpawnZoneSizes.Value", 0, 1000},
    {"EnemySettingsDefs.EnemyTypes.Count", 0, 100},
    {"EnemySettingsDefs.EnemyTypes.Weight", 0, 1'000'000},
    {"EnemySettingsDefs.EnemyTypes.SubTypes.Count", 0, 100},
    {"EnemySettingsDefs.EnemyTypes.SubTypes.Weight", 0, 1'000'000},
    {"DropDefs.Value", -1, 1'000'000},
    {"WeaponDefs.AttributeBaseValues.WeaponBurstCount.Value", NoMinimum, 100},
    {"Atributes.WeaponBurstCount.BaseValue", NoMinimum, 100},
    {"Atributes.WeaponBurstCount.MinValue", NoMinimum, 100},
    {"AtributeModifiers.WeaponBurstCount.LevelValues", NoMinimum, 100},
};

double NumberIn(const Form& form, const void* value) {
  if (form.kind == Form::Kind::Int) return Form::As<std::int32_t>(value);
  if (form.kind == Form::Kind::Float) return double(Form::As<float>(value));
  throw std::logic_error(form.name + " can't have limits");
}

bool IsForAttribute(std::string_view attribute, const Form& form, const void* record) {
  const auto type = std::ranges::find(form.members, &FormOf<AttributeType>(), &Form::Member::form);
  if (type == form.members.end()) throw std::logic_error(fmt::format("{} has no {}", form.name, attribute));
  return NameOf(*type->form, NumberOf(*type->form, type->In(record))) == attribute;
}

void CheckNumber(const Limit& limit, double number) {
  if (number >= limit.Min && number <= limit.Max) return;
  throw std::invalid_argument(
      limit.Min == NoMinimum
          ? fmt::format("{} is {}, more than {}", limit.Path, number, limit.Max)
          : fmt::format("{} is {}, not from {} to {}", limit.Path, number, limit.Min, limit.Max));
}

// Checks all numbers to which `path` leads. It's the rest of the limit's path, starting at `value`.
void CheckNumbers(const Limit& limit, std::string_view path, const Form& form, const void* value) {
  if (form.holder != nullptr) {
    const std::size_t count = form.holder->count(value);
    if (path == "Count") return CheckNumber(limit, double(count));
    for (std::size_t i = 0; i < count; ++i) CheckNumbers(limit, path, *form.item, form.holder->at(value, i));
    return;
  }
  if (path.empty()) return CheckNumber(limit, NumberIn(form, value));
  const std::string_view name = path.substr(0, path.find('.'));
  path.remove_prefix(std::min(path.size(), name.size() + 1));
  const auto member = std::ranges::find(form.members, name, &Form::Member::name);
  if (member != form.members.end()) return CheckNumbers(limit, path, *member->form, member->In(value));
  if (IsForAttribute(name, form, value)) CheckNumbers(limit, path, form, value);
}

}  // namespace

void ValidateNumbers(const DefinitionsDto& definitions) {
  for (const Limit& limit : Limits) CheckNumbers(limit, limit.Path, FormOf<DefinitionsDto>(), &definitions);
}

}  // namespace kelpo
