#include <set>

#include "definitions/BaseDataFacade.h"
#include "protocol/PrettyPrint.h"
#include "protocol/fixtures/RandomMessages.h"
#include "server/fixtures/ServerTest.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// Checks what must be true for every profile, whatever its player sends.
std::string FindFault(const UserProfileEntry& profile) {
  for (const auto& [type, amount] : profile.Resources) {
    if (amount < 0) return "a negative amount";
  }
  for (const auto& [chest, count] : profile.Chests) {
    if (count < 0) return "a negative number of chests";
  }
  for (const auto& [id, item] : profile.Inventories) {
    const BaseInventoryItemDef* def = BaseDataFacade::Instance().InventoryItems.Find(id);
    if (def == nullptr) return "an undefined item";
    if (item.Cards < 0) return "a negative number of cards";
  }
  const InventorySlotEntry& slots = *profile.InventorySlot;
  std::vector<int> worn{slots.Skin, slots.Backpack, slots.WeaponStandard, slots.WeaponUltimate};
  worn.insert(worn.end(), slots.Perks.begin(), slots.Perks.end());
  for (const int item : worn) {
    if (profile.Inventories.Find(item) == nullptr) return "an equipped item isn't owned";
  }
  if (slots.Perks.size() != 2 || slots.Perks[0] == slots.Perks[1]) return "wrong perks";
  return "";
}

class RandomClientTest : public ServerTest {};

TEST_F(RandomClientTest, RandomMessagesGainNothingAndDisturbNobody) {
  const auto honest = Player("Honest");
  const UserProfileEntry before = honest->Profile();
  RandomMessages messages(5, {2001, 2003, 2005, 2007, 2008, 4001, 4002, 4003, 1001, 1002, 3001, 3002});
  std::unique_ptr<RawClient> mallory;
  std::set<PlayerMessage::Type> ends;  // messages that have ended the connection; rarely repeated
  for (int i = 0; i < Times(1000); ++i) {
    if (mallory == nullptr || !mallory->IsConnected()) mallory = Player("Mallory");
    auto message = messages.Next();
    while (ends.contains(message->ClassType()) && !messages.Chance(2)) message = messages.Next();
    const PlayerMessage::Type type = message->ClassType();
    mallory->Send(std::move(*message));
    if (i % 10 == 0) honest->Send(PingDtoA2A());
    Run({});
    if (!mallory->IsConnected()) ends.insert(type);
    if (const auto* session = _server->Find(2); session != nullptr && session->Profile() != nullptr) {
      ASSERT_EQ(FindFault(*session->Profile()), "") << PrettyPrint(*session->Profile());
    }
  }
  ASSERT_TRUE(honest->IsConnected());
  honest->Send(GetProfileRequest());
  Run({});
  EXPECT_TRUE(honest->Profile() == before);
}

}  // namespace
}  // namespace kelpo
