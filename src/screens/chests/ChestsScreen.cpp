#include "screens/chests/ChestsScreen.h"

#include <algorithm>
#include <cmath>

#include "client/rooms/RoomController.h"
#include "screens/IconHelper.h"
#include "screens/chests/OpenChestScreen.h"

namespace kelpo {
namespace {

constexpr const char* ChestsAtlas = "atlases_icons_chests";

}  // namespace

bool ChestForBattlePointModel::IsReached() const {
  return _screen.Chests->CurrentBattlePoints >= Chest.RequireBattlePoints;
}

float ChestForBattlePointModel::Room() const {
  float room = 0.2f;  // enough for a long name
  for (const auto& other : _screen.ChestsForBattlePoints) {
    const float distance = std::abs(other->Chest.Position - Chest.Position);
    if (distance > 0) room = std::min(room, distance);
  }
  return room;
}

void ChestsModel::OnInitialize() {
  Chests = Checked(_services.Rooms.Room())->RequestContext<ChestContext>();
  Follow(Chests->AvailableChests)
      .Subscribe([this](const std::vector<AvailableChestData>& chests) {
        AvailableChests.Dispose();
        for (const auto& chest : chests) AvailableChests.AddNew(chest);
      })
      .AddTo(Alive);
  Follow(Chests->ChestForBattlePoints)
      .Subscribe([this](const std::vector<ChestForBattlePointData>& chests) {
        ChestsForBattlePoints.Dispose();
        for (const auto& chest : chests) ChestsForBattlePoints.AddNew(*this, chest);
      })
      .AddTo(Alive);
}

void ChestsModel::OnDispose() {
  AvailableChests.Dispose();
  ChestsForBattlePoints.Dispose();
  Chests = nullptr;
}

void AvailableChestViewModel::OnInitialize() {
  LoadIcon(Icon, ChestsAtlas, IconHelper::ChestSpriteName(Model->Chest.IconName));
}

// The chest is copied first: the next screen covers this one, and that disposes this view model.
void AvailableChestViewModel::Open() {
  if (!IsEnabled) return;
  const AvailableChestData chest = Model->Chest;
  const auto opening = Services.Screens.ShowView<OpenChestViewModel>();
  if (opening != nullptr && opening->IsInitialized) opening->OpenChest(chest.Id, chest.SkinName);
}

void ChestForBattlePointViewModel::OnInitialize() {
  LoadIcon(Icon, ChestsAtlas, IconHelper::ChestSpriteName(Model->Chest.IconName));
}

void ChestsViewModel::OnInitialize() {
  ViewModelBaseWithTopControls::OnInitialize();
  if (_track.Keys().empty()) {
    _track.Add({0, 0});
    for (const auto& chest : Model->ChestsForBattlePoints) {
      _track.Add({static_cast<float>(chest->Chest.RequireBattlePoints), chest->Chest.Position});
    }
    _track.Add({static_cast<float>(Model->Chests->MaxBattlePoints + 1), 1});
  }
  const auto show = [this] {
    Show(Model->AvailableChests, AvailableChests);
    Show(Model->ChestsForBattlePoints, ChestsForBattlePoints);
  };
  Services.Resources.Load({ChestsAtlas}, show, [this] { Model->Dispose(); }).AddTo(Alive);
}

}  // namespace kelpo
