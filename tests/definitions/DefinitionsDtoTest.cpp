#include <gmock/gmock.h>

#include "definitions/DefinitionsDto.h"
#include "protocol/Codec.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

TEST(DefinitionsDto, IsEncodedAsServersExpect) {
  EXPECT_THAT(Encode(ItemLevelRequirements{10, 500}), ElementsAre(0x92, 0x0A, 0xD1, 0x01, 0xF4));
  EXPECT_THAT(Encode(CommonSettings::PlaceMultiplier{2, {1.5}}), ElementsAre(0x92, 0x02, 0x90));
  EXPECT_THAT(Encode(Optional<DescriptiveInfo>()), ElementsAre(0xC0));
  EXPECT_THAT(Encode(Vector2{1.5f, -2}), ElementsAre(0x92, 0xCA, 0x3F, 0xC0, 0, 0, 0xCA, 0xC0, 0, 0, 0));
  EXPECT_THAT(Encode(Polygon()), ElementsAre(0x91, 0xC0));

  SkinDef skin;
  skin.ResourceName = "r";
  EXPECT_THAT(Encode(skin), ElementsAre(0x98, 0x00, 0xC0, 0xC0, 0xC2, 0x00, 0xA1, 'r', 0xC0, 0xC0));
}

TEST(DefinitionsDto, AWrongCountIsReportedWithTheRecord) {
  const std::vector<std::uint8_t> bytes{0xDC, 0x00, 0x1C};
  try {
    Decode<DefinitionsDto>(bytes);
    FAIL();
  } catch (const InvalidData& e) {
    EXPECT_STREQ(e.what(),
                 "Expected 29 items, got 28 while reading entity "
                 "'Brantix.Common.StaticData.Models.DefinitionsDto'");
  }
}

TEST(BaseDef, IsShownByItsIdAndName) {
  PerkDef perk;
  perk.Id = 7;
  perk.Name = "Ink";
  EXPECT_EQ(perk.ToText(), "{Id: 7, Name: Ink}");
}

}  // namespace
}  // namespace kelpo
