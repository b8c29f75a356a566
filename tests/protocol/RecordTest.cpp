#include <gmock/gmock.h>

#include "protocol/Codec.h"
#include "protocol/Json.h"
#include "protocol/PrettyPrint.h"
#include "protocol/Record.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

ENUMERATION(Fruit, "Kitchen", Apple = 1, Pear, Melon = 200)
ENUMERATION_OF(std::uint8_t, Size, "Kitchen", Small = 0, Huge = 200)

struct Bite {
  float Weight = 0.5f;

  RECORD(Bite, "Kitchen", Weight)
};

struct Dish {
  std::int32_t Id = 0;
  String Name;
};

// Has a member of every kind. RECORD lists the inherited Name last, and leaves out Unlisted.
struct Basket : Dish {
  Fruit Main = Fruit::Apple;
  Size Volume = Size::Small;
  std::int64_t Price = 0;
  double Ratio = 0;
  Decimal Factor;
  DateTime Picked;
  TimeSpan Fresh{};
  Secret Owner;
  Bytes Picture;
  Optional<std::int32_t> Limit;
  Optional<Bite> First;
  List<Bite> Bites = Empty;
  Array<String> Notes;
  Map<Fruit, std::int32_t> Amounts;
  std::int32_t Unlisted = 7;

  RECORD(Basket, "Kitchen.Shelf", Id, Main, Volume, Price, Ratio, Factor, Picked, Fresh, Owner, Picture,
         Limit, First, Bites, Notes, Amounts, Name)
};

namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

Basket FullBasket() {
  return FromJson<Basket>(R"({
    "Id": -33, "Name": "", "Main": "Pear", "Volume": "Huge", "Price": 5000000000, "Ratio": 0.25, "Factor": 0,
    "Picked": "2020-07-20T12:30:00.25Z", "Fresh": "1.00:00:05", "Owner": "me", "Limit": 300,
    "First": {}, "Bites": [{"Weight": 1.5}, {}], "Notes": [null, "sweet"],
    "Amounts": {"Melon": 2, "Apple": 1}  // in this order
  })");
}

TEST(Record, IsReadFromJson) {
  const Basket basket = FullBasket();

  EXPECT_EQ(basket.Main, Fruit::Pear);
  EXPECT_EQ(basket.Volume, Size::Huge);
  EXPECT_EQ(basket.Fresh, 24h + 5s);
  EXPECT_EQ(ToText(basket.Picked), "2020-07-20T12:30:00.2500000Z");
  EXPECT_FALSE(basket.Name.IsAbsent());
  EXPECT_TRUE(basket.Picture.IsAbsent());
  EXPECT_TRUE(basket.Notes[0].IsAbsent());
  EXPECT_EQ(basket.First->Weight, 0.5f);
  EXPECT_EQ(basket.Amounts.front().first, Fruit::Melon);
  EXPECT_EQ(basket.Amounts.At(Fruit::Apple), 1);
}

TEST(Record, IsWrittenAsJson) {
  constexpr std::string_view Text =
      R"({"Id":5000000000,"Name":null,"Level":2,"LatestShownLevel":1,"IsTutorialShown":true,)"
      R"("Inventories":{"10":{"Level":3,"Grade":0,"Cards":-1}},"InventorySlot":null,)"
      R"("Resources":{"101":7,"5":8},"ResourceExpireTime":{"101":"2020-07-20T12:30:00.2500000Z"},)"
      R"("InventoryMaterials":{},"Chests":null})";
  auto profile = FromJson<UserProfileEntry>(Text);
  EXPECT_EQ(ToJson(profile), Text);
  EXPECT_EQ(ToJson(Bite{}), R"({"Weight":0.5})");
  EXPECT_EQ(ToJson(Bite{}, Formatting::Indented), "{\n  \"Weight\": 0.5\n}");

  profile.Name = "\xFF";
  EXPECT_THROW(ToJson(profile), InvalidJson);
}

TEST(Record, CanBeEncodedAndDecoded) {
  const Basket basket = FullBasket();

  EXPECT_EQ(Decode<Basket>(Encode(basket)), basket);
  EXPECT_EQ(Decode<Basket>(Encode(Basket{})), Basket{});
  EXPECT_FALSE(basket == Basket{});
}

TEST(Record, IsEncodedAsAnArrayOfItsMembers) {
  const std::vector<std::uint8_t> bytes = {0x9B, 0x00, 0xA9, 0x55, 0x4E, 0x44, 0x45, 0x46, 0x49,
                                           0x4E, 0x45, 0x44, 0x01, 0x01, 0xC2, 0x80, 0x95, 0x00,
                                           0x00, 0x00, 0x00, 0x90, 0x80, 0x80, 0x80, 0x80};
  EXPECT_EQ(Encode(UserProfileEntry{}), bytes);
  EXPECT_EQ(Decode<UserProfileEntry>(bytes), UserProfileEntry{});
}

TEST(Record, DistinguishesAbsentFromEmpty) {
  Basket basket;
  EXPECT_THROW((void)basket.First->Weight, std::bad_optional_access);
  EXPECT_TRUE(basket.Amounts.IsAbsent());

  Basket empty = basket;
  empty.Amounts = Empty;
  EXPECT_FALSE(empty == basket);

  basket.Amounts[Fruit::Pear] = 1;
  EXPECT_FALSE(basket.Amounts.IsAbsent());
}

TEST(Record, IsPrintedOnOneLineWithoutCredentials) {
  EXPECT_EQ(
      PrettyPrint(FullBasket()),
      "Basket { Id : -33,Main : Pear,Volume : Huge,Price : 5000000000,Ratio : 0.25,Factor : 0,"
      "Picked : 2020-07-20T12:30:00.2500000Z,Fresh : 1.00:00:05,Owner : ***,Picture : <null>,Limit : 300,"
      "First : Bite { Weight : 0.5 },Bites : [Bite { Weight : 1.5 },Bite { Weight : 0.5 }],"
      "Notes : [<null>,\"sweet\"],Amounts : { Melon : 2,Apple : 1 },Name : \"\" }");
  EXPECT_EQ(NameOf(static_cast<Fruit>(42)), "42");
}

TEST(Record, ReportsWhereJsonIsInvalid) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"Bites": [{}, {"Weight": "much"}]})", "Bites/1/Weight/"},
      {R"({"Amounts": {"Plum": 1}})", "Amounts/\"Plum\" is not a Fruit"},
      {R"({"Amounts": {"Pear": 1, "2": 1}})", "duplicate key"},
      {R"({"Id": 1.5})", "Id/1.5 is no"},
      {R"({"Id": 3000000000})", "Id/3000000000 is no"},
      {R"({"Picked": "yesterday"})", "Picked/"},
      {R"({"Ids": 1})", "Basket has no member \"Ids\""},
      {"{\"Id\": 1,\n\"Ratio\": 2,\n\"Id\": 3}", "\"Id\" is there twice (line 3)"},
      {R"([1])", "array is not a Basket"},
      {R"({"Id": )", "parse error"},
  };
  for (const auto& [json, message] : cases) {
    EXPECT_THAT([text = json] { FromJson<Basket>(text, UnknownMembers::Refuse); },
                ThrowsMessage<InvalidJson>(HasSubstr(message)))
        << json;
  }
  EXPECT_EQ(FromJson<Basket>(R"({"Ids": 1})"), Basket{});
  EXPECT_EQ(FromJson<Basket>(R"({"id": 5})").Id, 5);
}

}  // namespace
}  // namespace kelpo
