#include "client/ClientGameEvents.h"
#include "definitions/MatchmakingStickerDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/widgets/Label.h"
#include "screens/fixtures/Menus.h"
#include "screens/queue/MatchmakingScreen.h"
#include "skeletons/RigWidget.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

// Ada, the local player, has the id 7. The other players' names are their ids. The player 10 has no skin.
class MatchmakingScreenTest : public Menus {
 protected:
  explicit MatchmakingScreenTest(const GalleryWindow& window = GalleryWindows[0]) : Menus(window) {
    _server.On<ShowStickerRequest>([this](const ShowStickerRequest& it) { _sent.push_back(it.StickerId); });
    EnterQueue();
  }

  void EnterQueue() {
    _gallery.Screens.CloseAll();
    Enter<MatchmakingContext>(RoomTypeCode::MatchMaking);
    _services.Screens.ShowView<MatchmakingViewModel>();
  }

  void SendQueue(const std::vector<int>& ids) {
    MatchMakingQueueChangedResponse queue;
    for (const int id : ids) {
      UserProfileEntry& player = queue.Players.emplace_back(_server.Profile);
      if (id == 7) continue;
      player.Id = id;
      player.Name = std::to_string(id);
      player.InventorySlot->Skin = id < 0 ? 3003 : id == 10 ? 0 : 3002;
    }
    _server.Send(std::move(queue));
    Run(40ms);
  }

  void SendSticker(int player, int sticker) {
    _server.Send(With(&ShowStickerResponse::UserId, player, &ShowStickerResponse::StickerId, sticker));
    Run(40ms);
  }

  // The names from left to right.
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const auto& place : Find("Players").Children()) {
      if (place->IsActive()) names.push_back(place->Find("Name")->Get<Label>()->Text);
    }
    return names;
  }

  std::vector<int> _sent;  // stickers
};

TEST_F(MatchmakingScreenTest, FillsFreePlacesAndClosesGaps) {
  EXPECT_THAT(Names(), ElementsAre("Player 1", "Player 2", "Player 3", "Player 4"));
  SendQueue({8, 7, -1});
  EXPECT_THAT(Names(), ElementsAre("8", "Ada", "-1", "Player 4"));
  Settle();
  EXPECT_NE(Find("Hero").Get<RigWidget>()->SkeletonFactoryResult(), nullptr) << "the player isn't seen";
  SendQueue({7, -1});
  EXPECT_THAT(Names(), ElementsAre("Ada", "-1", "Player 3", "Player 4"));
  SendQueue({7, -1, 9, 10, 11});
  EXPECT_THAT(Names(), ElementsAre("Ada", "-1", "9", "10"));

  std::string parameters;
  const auto listening = _services.Events.Subscribe<GameEventMatchIsStarting>([&](const auto& it) {
    for (const auto& [name, value] : it.Parameters) parameters += name + std::to_string(std::get<int>(value));
  });
  _server.Send(StartMatchResponse());
  Run(40ms);
  EXPECT_EQ(parameters, "bots1players3");
}

TEST_F(MatchmakingScreenTest, SendsOneStickerAtATime) {
  std::string heard;
  const auto listening = _services.Events.Subscribe<GameViewEventStickerShown>(
      [&](const auto& it) { heard += it.Postfix + " "; });
  Tap("Sticker");  // the player isn't in the queue yet
  SendQueue({7, 8});
  Tap("Sticker");
  SendSticker(7, 6);  // the server sends it back
  Tap("Sticker");
  EXPECT_THAT(_sent, ElementsAre(6));
  Run(3s);
  Tap("Sticker");
  EXPECT_THAT(_sent, ElementsAre(6, 6));
  SendSticker(8, 1);
  EXPECT_EQ(heard, "sleep sleep hello ");
}

// Operators may add stickers.
TEST_F(MatchmakingScreenTest, AllStickersFitOnTheScreen) {
  const ChangedPlayableSet defs([](DefinitionsDto& set) {
    for (int id = 7; id <= 12; ++id) {
      set.MatchmakingStickerDefs.push_back(set.MatchmakingStickerDefs[0]);
      set.MatchmakingStickerDefs.back().Id = id;
    }
  });
  Settle();
  EnterQueue();
  Look("queue_many_stickers");
}

class MatchmakingWindowTest : public MatchmakingScreenTest,
                              public testing::WithParamInterface<GalleryWindow> {
 protected:
  MatchmakingWindowTest() : MatchmakingScreenTest(GetParam()) {}
};

TEST_P(MatchmakingWindowTest, LooksGood) {
  SendQueue({7, -1});
  Look("queue");
  SendQueue({7, -1, 8, 9});
  Settle();
  SendSticker(8, 1);
  SendSticker(9, 3);
  Tap("Sticker");
  Run(600ms);
  Look("queue_stickers");
  _server.Send(StartMatchResponse());
  Look("queue_starting");
}

INSTANTIATE_TEST_SUITE_P(Windows, MatchmakingWindowTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
