#include <gmock/gmock.h>

#include "definitions/BaseDataFacade.h"
#include "definitions/DefinitionsDto.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

// All lists are present but empty: BaseDataFacade refuses absent ones.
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

TEST(BaseDataFacade, InvalidDefinitionsChangeNothing) {
  const auto init = [](auto change) {
    return [change] {
      DefinitionsDto dto = NoDefinitions();
      dto.WeaponDefs = {WithId<WeaponDef>(1, "Pistol")};
      change(dto);
      BaseDataFacade::InitFromDto(std::move(dto));
    };
  };
  init([](DefinitionsDto&) {})();

  EXPECT_THAT(init([](DefinitionsDto& dto) { dto.SkinDefs = {WithId<SkinDef>(1)}; }),
              ThrowsMessage<std::exception>(HasSubstr("InventoryItems")));
  EXPECT_THAT(init([](DefinitionsDto& dto) { dto.LevelDefs = {}; }),
              ThrowsMessage<std::exception>(HasSubstr("LevelDefs")));
  EXPECT_THAT(init([](DefinitionsDto& dto) { dto.StatusEffectDefs.resize(2); }),
              ThrowsMessage<std::exception>(HasSubstr("StatusEffectDefs")));
  EXPECT_EQ(BaseDataFacade::Instance().WeaponDefs[1].Name, String("Pistol"));
}

TEST(BaseDataFacade, OldDefinitionsStayValid) {
  const auto init = [](const char* name) {
    DefinitionsDto dto = NoDefinitions();
    dto.WeaponDefs = {WithId<WeaponDef>(1, name)};
    BaseDataFacade::InitFromDto(std::move(dto));
  };
  init("Old");
  const WeaponDef& old = BaseDataFacade::Instance().WeaponDefs[1];
  init("New");
  EXPECT_EQ(old.Name, String("Old"));
  EXPECT_EQ(BaseDataFacade::Instance().WeaponDefs[1].Name, String("New"));
}

TEST(BaseDataFacade, TheSameBytesAgainChangeNothing) {
  BaseDataFacade::InitFromDto(NoDefinitions(), Bytes{1, 2, 3});
  const BaseDataFacade& before = BaseDataFacade::Instance();
  BaseDataFacade::InitFromDto(NoDefinitions(), Bytes{1, 2, 3});
  EXPECT_EQ(&BaseDataFacade::Instance(), &before);
}

TEST(BaseDataFacade, FindsModifiersByAttribute) {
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
