#include <gtest/gtest.h>

#include <string>

#include "foundation/BaseElementFactory.h"

namespace kelpo {
namespace {

struct Room {
  explicit Room(std::string& guests) : Guests(guests) {}
  virtual ~Room() = default;
  std::string& Guests;
};
struct Lobby : Room {
  using Room::Room;
};

TEST(BaseElementFactory, CreatesTheClassOfACode) {
  BaseElementFactory<int, Room, std::string&> rooms;
  rooms.Add<Lobby>(7);
  std::string guests;

  const std::unique_ptr<Room> room = rooms.GetFactoryElement(7, guests);
  EXPECT_NE(dynamic_cast<Lobby*>(room.get()), nullptr);
  EXPECT_EQ(&room->Guests, &guests);
  EXPECT_EQ(rooms.GetFactoryElementType(7), &TypeOf<Lobby>());

  EXPECT_EQ(rooms.GetFactoryElement(8, guests), nullptr);
  EXPECT_EQ(rooms.GetFactoryElementType(8), nullptr);
  EXPECT_THROW(rooms.Add<Lobby>(7), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
