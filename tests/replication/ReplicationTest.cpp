#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "replication/WireForms.h"
#include "replication/WireIds.h"
#include "replication/fixtures/ReplicaHouse.h"

namespace kelpo::house {
namespace {

using testing::ElementsAre;

std::string Hex(std::span<const std::uint8_t> bytes) { return fmt::format("{:02x}", fmt::join(bytes, " ")); }

struct ReplicationTest : testing::Test {
  ReplicationTest() { There.Container.Destroy(&There.Clock); }  // replaced by the one of Here

  ReplicaHouse Here{0};
  ReplicaHouse There{5};
};

TEST_F(ReplicationTest, ValuesHaveTheAgreedBytes) {
  const std::pair<Value, const char*> rows[] = {
      {127, "7f"},
      {128, "cc 80"},
      {65536, "ce 00 01 00 00"},
      {-33, "d0 df"},
      {-32769, "d2 ff ff 7f ff"},
      {std::int64_t(1) << 40, "cf 00 00 01 00 00 00 00 00"},
      {1.0f, "64"},
      {-0.5f, "d0 ce"},
      {0.145f, "0e"},  // the product is single precision, and a half goes to the even neighbour
      {std::numeric_limits<float>::quiet_NaN(), "00"},
      {-std::numeric_limits<float>::infinity(), "d2 80 00 00 00"},
      {Vector2{1.5f, -2}, "92 cc 96 d1 ff 38"},
      {FixedVector2{150, -3}, "92 cc 96 fd"},
      {IntegerInterval{1, 3}, "92 01 03"},
      {Polygon{{{1.5f, -2}}}, "91 91 92 cc 96 d1 ff 38"},
      {TimeSpan(1900ms), "cd 07 6c"},
      {NetId{7}, "07"},
      {NetId{}, "c0"},
      {Mood::Loud, "07"},
      {Tariff{1, 2}, "92 01 cc c8"},
      {std::optional<Tariff>(), "c0"},
      {std::vector<std::string>{"a", ""}, "92 a1 61 a0"},
  };
  for (const auto& [value, bytes] : rows) {
    Here.Writer.Pack.Clear();
    const WireForm& form = WireForms::Of(value.Type());
    form.Write(Here.Writer, value);
    EXPECT_EQ(Hex(Here.Writer.Pack.Bytes()), bytes);

    Here.Reader.Pack = PackReader(Here.Writer.Pack.Bytes());
    const Value read = form.Read(Here.Reader);
    Here.Writer.Pack.Clear();
    form.Write(Here.Writer, read);
    EXPECT_EQ(Hex(Here.Writer.Pack.Bytes()), bytes);
  }
}

// A single value that couldn't be written would keep players out of the match.
TEST_F(ReplicationTest, TooLargeNumbersBecomeTheLargestPossibleOnes) {
  Here.Writer.Pack.Clear();
  Here.Writer.Pack.WriteFloat(3e7f);
  WritePlain(Here.Writer, TimeSpan(24h * 25));
  EXPECT_EQ(Hex(Here.Writer.Pack.Bytes()), "ce 7f ff ff 80 ce 7f ff ff ff");
  EXPECT_EQ(PackReader(Here.Writer.Pack.Bytes()).ReadFloat(), 21474834);
}

TEST_F(ReplicationTest, FloatsAreReadInBothForms) {
  const auto read = [](std::vector<std::uint8_t> bytes) { return PackReader(bytes).ReadFloat(); };
  EXPECT_EQ(read({0xcc, 0x96}), 1.5f);
  EXPECT_EQ(read({0xca, 0x3f, 0xc0, 0, 0}), 1.5f);
  EXPECT_EQ(read({0xcb, 0x3f, 0xf8, 0, 0, 0, 0, 0, 0}), 1.5f);
  // A value that would be written as another one is refused.
  EXPECT_THROW(read({0xce, 0x7f, 0xff, 0xff, 0xff}), BadPacket);
  EXPECT_THROW(read({0xca, 0x7f, 0xc0, 0, 0}), BadPacket);
}

TEST_F(ReplicationTest, ChangesReferToEntitiesById) {
  auto& lamp = Here.Add<Lamp>();  // its id is 2, of participant 0
  auto& room = Here.Add<Room>();  // the id of its prices is 6
  int read = Here.Dispatcher.Log.LastEventNumber;
  const auto bytes = [&] {
    std::vector<std::string> all;
    for (const AnyNetEvent& change :
         Here.Dispatcher.Log.Since(std::exchange(read, Here.Dispatcher.Log.LastEventNumber))) {
      all.push_back(Hex(Here.Writer.WriteChange(change)));
    }
    return all;
  };
  const std::string joint = "93 cc fe 01 92 cd 03 eb ";  // of the lamp's class; its key follows
  const std::string theLamp = "93 cd 03 eb 02 00";
  const std::string thePrices = "93 cd 01 1c 06 00";

  lamp.Power = 5;
  EXPECT_THAT(bytes(), ElementsAre("93 cc fd 00 93 " + joint + "01 93 14 02 cd 01 f4 " + theLamp));
  lamp.Flickered.Call(3);
  EXPECT_THAT(bytes(), ElementsAre("93 cc ff 00 93 " + joint + "cd 03 ea 93 03 02 03 " + theLamp));
  room.Prices->Add(3, 30);
  EXPECT_THAT(bytes(), ElementsAre("93 cc f4 00 96 00 00 fe 93 03 01 1e 93 03 02 03 " + thePrices));
  room.Prices->Clear();
  EXPECT_THAT(bytes(), ElementsAre("93 cc f4 00 96 01 00 fe 93 03 01 1e 93 03 02 03 " + thePrices,
                                   "93 cc f8 00 92 00 " + thePrices));
  Here.Container.Destroy(&lamp);
  EXPECT_EQ(bytes().back(), "93 cc fa 00 94 02 02 93 cc fc 01 00 93 cc b7 02 cd 03 eb");
}

TEST_F(ReplicationTest, AnEmptyListIsOnlyItsIds) {
  auto& room = Here.Add<Room>();
  Here.Writer.Pack.Clear();
  Here.Writer.WriteState(room.Spares);
  EXPECT_EQ(Hex(Here.Writer.Pack.Bytes()), fmt::format("95 {:02x} 00 ff 90 90", room.Spares->Node->Id));
}

TEST_F(ReplicationTest, EveryPropertyOfEveryClassArrives) {
  auto& lamp = Here.Add<Lamp>();
  auto& museum = Here.Add<Museum>();
  const std::vector<Entity*> entities{&lamp, lamp.Afterglow, &Here.Add<Room>(), &museum};
  There.ReadStates(Here.Snapshot());
  const int before = Here.Dispatcher.Log.LastEventNumber;
  int number = 20;
  for (Entity* entity : entities) FillWithDistinctValues(*entity, Here.Reader, number);

  ReplicaHouse later(6);
  later.Container.Destroy(&later.Clock);
  later.ReadStates(Here.Snapshot());
  EXPECT_EQ(Hex(later.Snapshot()), Hex(Here.Snapshot()));

  museum.Tariff = std::nullopt;
  for (const AnyNetEvent& change : Here.Dispatcher.Log.Since(before)) {
    There.ApplyChange(Here.Writer.WriteChange(change));
  }
  EXPECT_EQ(Hex(There.Snapshot()), Hex(Here.Snapshot()));
}

// ApplyChange relies on the parts of a change to fit together.
TEST_F(ReplicationTest, InvalidChangesAreRejected) {
  auto& lamp = Here.Add<Lamp>();
  auto& room = Here.Add<Room>();
  There.ReadStates(Here.Snapshot());
  const auto apply = [&](auto change, Entity& sender) {
    change.Sender = &sender;
    There.ApplyChange(Here.Writer.WriteChange(change));
  };
  const PropertyJoint* const title = room.Node->Metatype->FindJoint("Title");
  const Value text(std::string("hall"));
  EXPECT_NO_THROW(apply(FieldChangedNetEvent{{}, title, text}, room));
  EXPECT_THROW(apply(FieldChangedNetEvent{{}, title, text}, lamp), BadPacket);
  EXPECT_THROW(apply(SignalNetEvent{{}, title, text}, room), InvalidCast);
  EXPECT_THROW(apply(CollectionSimpleNetEvent{}, room), BadPacket);
  const Value stranger(static_cast<Entity*>(&room));
  EXPECT_THROW(apply(CollectionItemNetEvent{{}, ItemEventType::Added, 0, -2, stranger}, *room.Spares),
               InvalidCast);
}

TEST_F(ReplicationTest, PopulateUpdatesExistingEntities) {
  auto& from = Here.Add<Lamp>();
  from.Power = 5;
  from.SwitchOn();
  auto& lamp = There.Add<Lamp>([](Lamp& it) { it.Power = 3; });
  There.Add<Lamp>();
  const Countdown* const afterglow = lamp.Afterglow;

  There.Reader.Populate(Here.Writer.WriteStates({{&from}}), lamp);
  EXPECT_EQ(lamp.Power, 5);
  EXPECT_EQ(lamp.Afterglow, afterglow);
  EXPECT_TRUE(afterglow->IsStarted);
  EXPECT_TRUE(There.Reader.Created.empty());

  There.Reader.Populate(std::to_array<std::uint8_t>({0x91, 0x93, 0xcd, 0x03, 0xeb, 0, 0x93, 7, 0, 0xc2}),
                        lamp);
  EXPECT_FALSE(lamp.IsLit);  // the bytes have no other member
  EXPECT_EQ(lamp.Power, 5);
  EXPECT_THROW(There.Reader.Populate(Here.Writer.WriteStates({{&Here.Clock}}), lamp), BadPacket);

  Tariff tariff{1, 2};
  const auto onlyDay = std::to_array<std::uint8_t>({0x91, 7});
  There.Reader.Pack = PackReader(onlyDay);
  Wire<Tariff>::Populate(There.Reader, tariff);
  EXPECT_EQ(tariff, (Tariff{7, 2}));
}

TEST_F(ReplicationTest, CyclicLinksAreRestored) {
  auto& a = Here.Add<Museum>();
  auto& b = Here.Add<Museum>();
  auto& exit = Here.Add<Lamp>();
  a.Partner = &b;
  b.Partner = &a;
  auto& room = Here.Add<Room>([](Room& it) { it.Title = "hall"; });
  for (int i = 0; i < 10; ++i) Here.Add<Museum>().Exit = &exit;
  room.Spares->Add(&exit);
  room.Prices->Add(3, 30);

  There.ReadStates(Here.Snapshot());
  const auto museums = There.Domain.All<Museum>();
  ASSERT_EQ(museums.size(), 12u);
  EXPECT_EQ(museums[0]->Partner, museums[1]);
  EXPECT_EQ(museums[1]->Partner, museums[0]);
  ASSERT_EQ(There.Domain.All<Lamp>().size(), 1u);
  Lamp* const lamp = There.Domain.Get<Lamp>();
  for (std::size_t i = 2; i < 12; ++i) EXPECT_EQ(museums[i]->Exit, lamp);
  EXPECT_EQ((*There.Domain.Get<Room>()->Spares)[0], lamp);
  EXPECT_EQ((*There.Domain.Get<Room>()->Prices)[3], 30);

  There.ReadStates(Here.Snapshot());  // nothing is new the second time
  EXPECT_TRUE(There.Reader.Created.empty());
}

TEST_F(ReplicationTest, MissingEntitiesAreNamedInTheError) {
  auto& lamp = Here.Add<Lamp>();
  lamp.IsLit = true;
  const auto change = Here.Writer.WriteChange(Here.Dispatcher.Log.Since(0).back());
  There.Domain.GetOrCreateNetPlayer({0});
  try {
    There.Reader.ReadChange(change);
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_STREQ(error.what(), "Can't find entity with id:2 netp: [0] ");
  }
}

TEST_F(ReplicationTest, TruncatedMessagesThrow) {
  auto& room = Here.Add<Room>([](Room& it) { it.Title = "a hall with a name"; });
  room.Light = &Here.Add<Lamp>();
  room.Prices->Add(3, 30);
  const auto states = Here.Snapshot();
  There.ReadStates(states);
  for (const AnyNetEvent& event : Here.Dispatcher.Log.Since(0)) {
    const std::span bytes = Here.Writer.WriteChange(event);
    for (std::size_t size = 0; size < bytes.size(); ++size) {
      EXPECT_THROW(There.Reader.ReadChange(bytes.first(size)), std::exception) << ToString(event);
    }
  }
  for (std::size_t size = 0; size < states.size(); ++size) {
    ReplicaHouse fresh(5);
    fresh.Container.Destroy(&fresh.Clock);
    EXPECT_THROW(fresh.ReadStates(std::span(states).first(size)), std::exception);
  }
}

// A newer server may send properties that the game doesn't know.
TEST(PackReader, SkipsValuesOfAnySize) {
  PackWriter writer;
  const std::int64_t numbers[] = {1, 200, 300, 70'000, 5'000'000'000, -100, -300, -70'000, -5'000'000'000};
  const std::string texts[] = {"", std::string(100, 'a'), std::string(300, 'a'), std::string(70'000, 'a')};
  for (const std::int64_t number : numbers) writer.WriteInt(number);
  for (const std::string& text : texts) writer.WriteText(text);
  writer.WriteInt(42);
  PackReader reader(writer.Bytes());
  for (std::size_t i = 0; i < std::size(numbers) + std::size(texts); ++i) reader.Skip();
  EXPECT_EQ(reader.ReadInt(), 42);
}

TEST_F(ReplicationTest, NestingDepthIsLimited) {
  Museum* last = nullptr;
  for (int i = 0; i < 1000; ++i) {
    auto& museum = Here.Add<Museum>();
    museum.Partner = last;
    last = &museum;
  }
  There.ReadStates(Here.Writer.WriteStates(std::vector<Entity*>{last}));
  EXPECT_EQ(There.Domain.All<Museum>().size(), 1000u);

  std::vector<std::uint8_t> endless{0x91};
  // A museum whose first slots are empty and whose partner is a museum whose ...
  for (int i = 0; i < 100'000; ++i) {
    for (int byte : {0x93, 0xcd, 0x03, 0xef, 0x00, 0x9f, 0x01, 0x00}) endless.push_back(std::uint8_t(byte));
  }
  EXPECT_THROW(There.ReadStates(endless), std::exception);
  endless.assign(1'000'000, 0x91);
  PackReader skipping(endless);
  EXPECT_THROW(skipping.Skip(), BadPacket);
}

}  // namespace
}  // namespace kelpo::house
