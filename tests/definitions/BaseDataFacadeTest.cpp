#include <gmock/gmock.h>

#include "definitions/BaseDataFacade.h"
#include "definitions/DefinitionsDto.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

// Every list present and empty, as the facade wants it.
DefinitionsDto NoDefinitions() {
  DefinitionsDto dto;
  for (const Form::Member& member : FormOf<DefinitionsDto>().members) {
    if (member.form->kind == Form::Kind::List) member.form->holder->clear(member.In(&dto), true);
  }
  return dto;
}

template <typename T>
T WithId(std::int32_t id, const char* name = "") {
  T def;
  def.Id = id;
  def.Name = name;
  return def;
}

TEST(BaseDataFacade, KeepsTheOrderOfTheLists) {
  DefinitionsDto dto = NoDefinitions();
  dto.SkinDefs = {WithId<SkinDef>(9), WithId<SkinDef>(3), WithId<SkinDef>(5)};
  dto.PerkDefs = {WithId<PerkDef>(4)};
  BaseDataFacade::InitFromDto(std::move(dto));

  std::vector<int> ids;
  for (const auto& item : BaseDataFacade::Instance().InventoryItems) ids.push_back(item.Id);
  EXPECT_THAT(ids, ElementsAre(4, 9, 3, 5));
  EXPECT_EQ(BaseDataFacade::Instance().InventoryItems[3].ItemType(), InventoryItemType::Skin);
  EXPECT_THROW(BaseDataFacade::Instance().SkinDefs[4], std::out_of_range);
}

TEST(BaseDataFacade, BadDefinitionsLeaveTheOldOnesWhole) {
  DefinitionsDto good = NoDefinitions();
  good.WeaponDefs = {WithId<WeaponDef>(1, "Pistol")};
  BaseDataFacade::InitFromDto(good);

  DefinitionsDto sameId = good;
  sameId.SkinDefs = {WithId<SkinDef>(1)};
  DefinitionsDto noLevels = NoDefinitions();
  noLevels.LevelDefs = {};
  DefinitionsDto sameType = NoDefinitions();
  sameType.StatusEffectDefs.resize(2);

  const auto init = [](const DefinitionsDto& dto) { return [&dto] { BaseDataFacade::InitFromDto(dto); }; };
  EXPECT_THAT(init(sameId), ThrowsMessage<std::exception>(HasSubstr("InventoryItems")));
  EXPECT_THAT(init(noLevels), ThrowsMessage<std::exception>(HasSubstr("LevelDefs")));
  EXPECT_THAT(init(sameType), ThrowsMessage<std::exception>(HasSubstr("StatusEffectDefs")));
  EXPECT_EQ(BaseDataFacade::Instance().WeaponDefs[1].Name, String("Pistol"));
}

TEST(BaseDataFacade, OldDefinitionsCanStillBeReadWhenNewOnesHold) {
  DefinitionsDto dto = NoDefinitions();
  dto.WeaponDefs = {WithId<WeaponDef>(1, "Old")};
  BaseDataFacade::InitFromDto(dto);
  const WeaponDef& old = BaseDataFacade::Instance().WeaponDefs[1];

  dto.WeaponDefs = {WithId<WeaponDef>(1, "New")};
  BaseDataFacade::InitFromDto(dto);
  EXPECT_EQ(old.Name, String("Old"));
  EXPECT_EQ(BaseDataFacade::Instance().WeaponDefs[1].Name, String("New"));
}

TEST(BaseDataFacade, TheSameBytesAgainChangeNothing) {
  BaseDataFacade::InitFromDto(NoDefinitions(), Bytes{1, 2, 3});
  const BaseDataFacade& before = BaseDataFacade::Instance();
  BaseDataFacade::InitFromDto(NoDefinitions(), Bytes{1, 2, 3});
  EXPECT_EQ(&BaseDataFacade::Instance(), &before);
}

TEST(BaseDataFacade, AnItemsModifiersStandByTheAttributeTheyChange) {
  DefinitionsDto dto = NoDefinitions();
  dto.AtributeModifiers = {WithId<AttributeModifierDef>(1), WithId<AttributeModifierDef>(2)};
  dto.AtributeModifiers[0].AttributeType = AttributeType::PerkRadius;
  dto.AtributeModifiers[1].AttributeType = AttributeType::PerkRadius;
  dto.PerkDefs = {WithId<PerkDef>(1), WithId<PerkDef>(2)};
  dto.PerkDefs[0].AttributeModifierIds = {{AttributeType::PerkDuration, 2}};
  dto.PerkDefs[1].AttributeModifierIds = {{AttributeType::PerkDuration, 1}, {AttributeType::PerkRadius, 2}};
  BaseDataFacade::InitFromDto(std::move(dto));

  const auto& perks = BaseDataFacade::Instance().PerkDefs;
  EXPECT_EQ(perks[1].AttributeModifierDefs().At(AttributeType::PerkRadius)->Id, 2);
  EXPECT_THROW(perks[2].AttributeModifierDefs(), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
