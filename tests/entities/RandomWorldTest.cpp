#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <set>

#include "entities/fixtures/House.h"
#include "support/LongRun.h"

namespace kelpo::house {
namespace {

// Checks what must be true of every world at any time: both ends of a link know of it, no entity holds a
// destroyed one, and every entity is found by its id.
void CheckLinks(const World& world) {
  for (const Node* node : world.Domain.Nodes()) {
    ASSERT_EQ(world.Domain.TryGetById(node->Id, *node->NetPlayer), node->Entity);

    std::vector<Relation> held;
    for (const PropertyJoint& joint : node->Metatype->Joints()) {
      if (joint.Target == nullptr) continue;
      Entity* const target = joint.Read(*node->Entity).As<Entity*>();
      if (target != nullptr) held.push_back({joint.Id, target->Node});
      if (joint.Target->IsSingleton()) {
        ASSERT_EQ(target, world.Domain.GetSingleton(*joint.Target));
      }
    }
    if (const auto* collection = dynamic_cast<const PrimitiveCollection*>(node->Entity)) {
      for (const auto& entry : collection->Entries()) {
        if (Entity* const* item = entry.Item.If<Entity*>()) held.push_back({entry.JointId, (*item)->Node});
      }
    }
    ASSERT_TRUE(std::ranges::is_permutation(held, node->Sources)) << node->ToString();
    for (const Relation& source : node->Sources) {
      ASSERT_TRUE(source.Node->IsValid())
          << node->ToString() << " holds the destroyed " << source.Node->ToString();
      ASSERT_EQ(std::ranges::count(source.Node->AffectedCompounds,
                                   Relation{source.JointId, const_cast<Node*>(node)}),
                1);
    }
    for (const Relation& holder : node->AffectedCompounds) ASSERT_TRUE(holder.Node->IsValid());
  }
}

// Collects what is destroyed with an entity: its sub-entities, what it owns, and theirs.
void AddDestroyedWith(const Node& node, std::set<const Node*>& leaving) {
  if (!leaving.insert(&node).second) return;
  for (const Node* subEntity : node.SubEntities) AddDestroyedWith(*subEntity, leaving);
  for (const Relation& held : node.Sources) {
    if (held.Node->Owner == &node) AddDestroyedWith(*held.Node, leaving);
  }
}

TEST(RandomWorld, LinksIdsAndListsStayConsistent) {
  for (unsigned seed = 1; seed <= 20; ++seed) {
    std::mt19937 random(seed);
    const auto draw = [&](std::size_t count) { return std::size_t(random()) % count; };
    TestHouse house;
    std::vector<Entity*> living{&house.Clock};

    for (int step = 0; step < 300; ++step) {
      const std::vector<Room*> rooms = house.Domain.All<Room>();
      const std::vector<Lamp*> lamps = house.Domain.All<Lamp>();
      if (rooms.empty() || draw(5) == 0) {
        living.push_back(&house.Add<Room>());
      } else if (lamps.empty() || draw(4) == 0) {
        living.push_back(&house.Add<Lamp>());
      } else {
        Room& room = *rooms[draw(rooms.size())];
        Lamp* const lamp = lamps[draw(lamps.size())];
        switch (draw(7)) {
          case 0:
            room.Light = lamp;
            break;
          case 1:
            room.Light = nullptr;
            break;
          case 2:
            room.Spares->Insert(int(draw(std::size_t(room.Spares->Count()) + 1)), lamp);
            break;
          case 3:
            room.Spares->Remove(lamp);
            break;
          case 4:
            room.Neighbours->Add(rooms[draw(rooms.size())]);
            break;
          case 5:
            room.Neighbours->Remove(rooms[draw(rooms.size())]);
            break;
          default: {
            Entity* const victim = draw(2) == 0 ? static_cast<Entity*>(&room) : lamp;
            std::set<const Node*> leaving;
            AddDestroyedWith(*victim->Node, leaving);
            house.Container.Destroy(victim);
            std::erase_if(living, [&](const Entity* entity) { return leaving.contains(entity->Node); });
          }
        }
      }
      ASSERT_NO_FATAL_FAILURE(CheckLinks(house)) << "seed " << seed << ", step " << step;
      std::vector<Entity*> listed;
      for (Entity* entity : house.Domain.All<Entity>()) {
        if (!entity->Node->Metatype->IsSubEntity()) listed.push_back(entity);
      }
      ASSERT_EQ(listed, living) << "seed " << seed << ", step " << step;
    }
  }
}

// Reacts to every event with a random change, often while an entity is being destroyed.
class Poltergeist final : public Entity, public IListener {
 public:
  std::function<void()> Act;

  void Rules(ListenerContext& context) override {
    for (const auto step : {LifetimeEventType::Created, LifetimeEventType::OnDestroyed}) {
      context.For<Lamp>().When(step).Do([this](Lamp&) { Act(); });
      context.For<Room>().When(step).Do([this](Room&) { Act(); });
    }
    context.For<Room>()
        .On([](const Room& it) { return it.Light; })
        .OfRuleName("Rule_Poltergeist_1")
        .RunNewValue([this](Lamp*) { Act(); });
    context.For<Room>()
        .On([](const Room& it) { return it.Spares; })
        .OfRuleName("Rule_Poltergeist_2")
        .BindCollection([this](const CollectionEvent&) { Act(); });
  }
};

TEST(RandomWorld, LinksStayConsistentWhenListenersInterfere) {
  Types().Add<Poltergeist>("House.Poltergeist");
  for (int seed = 1; seed <= Times(10); ++seed) {
    std::mt19937 random(seed);
    const auto draw = [&](std::size_t count) { return std::size_t(random()) % count; };
    TestHouse house;
    int depth = 0;
    const auto act = [&] {
      const std::vector<Room*> rooms = house.Domain.All<Room>();
      const std::vector<Lamp*> lamps = house.Domain.All<Lamp>();
      if (depth == 3 || (depth > 0 && draw(2) == 0)) return;
      ++depth;
      if (rooms.size() < 3) {
        house.Add<Room>();
      } else if (lamps.size() < 4) {
        house.Add<Lamp>();
      } else {
        Room& room = *rooms[draw(rooms.size())];
        Lamp* const lamp = lamps[draw(lamps.size())];
        const std::size_t deed = draw(6);
        if (deed <= 1) room.Light = lamp;
        if (deed == 2) room.Spares->Add(lamp);
        if (deed == 3) room.Spares->Remove(lamp);
        if (deed == 4) house.Container.Destroy(lamp);
        if (deed == 5) house.Container.Destroy(&room);
      }
      --depth;
    };
    house.Add<Poltergeist>([&](Poltergeist& it) { it.Act = act; });
    for (int step = 0; step < 200; ++step) {
      act();
      ASSERT_NO_FATAL_FAILURE(CheckLinks(house)) << "seed " << seed << ", step " << step;
    }
  }
}

}  // namespace
}  // namespace kelpo::house
