#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "entities/Metatype.h"
#include "entities/WireTypes.h"
#include "entities/fixtures/House.h"

namespace kelpo::house {
namespace {

class Tower final : public Entity {
 public:
  Property<int> Windows{this, "Windows", Replicated};
  Property<int> Bricks{this, "Bricks", Replicated};
  Property<Countdown*> Zenith{this, "Zenith", Replicated};
  Property<Tower*> Opposite{this, "Opposite", Replicated};
  Signal<> Bell{this, "Bell", 1007};
};

constexpr WireRow Table[] = {{70, "Tower", true, "3 Windows"}};

TEST(Metatype, JointIdsMatchTheOtherSide) {
  RegisterTypes();
  Types().Add<Tower>("House.Tower");
  RegisterWireTypes(Table);

  std::vector<std::pair<std::string, int>> joints;
  for (const PropertyJoint& joint : Metatype::Get<Tower>().Joints())
    joints.emplace_back(joint.Name, joint.Id);
  // The sub-entity comes first, then the others by name. A property without a declared id or a key in the
  // wire table gets 1000 plus its position, where "Node" counts, too.
  EXPECT_THAT(joints, testing::ElementsAre(std::pair("Zenith", 1000), std::pair("Bell", 1007),
                                           std::pair("Bricks", 1002), std::pair("Opposite", 1004),
                                           std::pair("Windows", 3)));
  EXPECT_EQ(&Metatype::ById(70), &Metatype::Get<Tower>());
  EXPECT_THROW(Metatype::ById(71), std::out_of_range);
}

class Stranger final : public Entity {};

class Host final : public Entity {
 public:
  Property<Stranger*> Visitor{this, "Visitor"};
};

TEST(Metatype, ALinkToAnUnknownClassIsReportedWithItsOwner) {
  Types().Add<Host>("House.Host");
  EXPECT_THAT([] { Metatype::Get<Host>().IsSingleton(); },
              testing::ThrowsMessage<std::logic_error>(
                  "Host.Visitor (Stranger) links to a class that isn't registered."));
}

}  // namespace
}  // namespace kelpo::house
