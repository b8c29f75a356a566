#include "screens/chests/OpenChestScreen.h"

#include <algorithm>

#include "client/ClientGameEvents.h"
#include "client/rooms/RoomController.h"
#include "foundation/LogManager.h"
#include "screens/IconHelper.h"
#include "ui/MessageBox.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

std::string AtlasOf(const ChestRewardData& reward) {
  return IconHelper::GetAtlasNameByStuff(reward.StuffType, reward.StuffSubType);
}

}  // namespace

// --- The model ---

void OpenChestModel::OpenChest(int id, const std::string& skin) {
  const auto log = [id](const char* what) { return what + std::to_string(id); };
  Info(LogOf<OpenChestModel>(), log("OpenChest: "));
  const auto take = [this, log](const std::vector<ChestRewardData>& rewards) {
    Info(LogOf<OpenChestModel>(), log("OnOpenChestHandler: "));
    for (const ChestRewardData& reward : rewards) Rewards.AddNew(reward);
    _services.Events.Publish(GameEventChestOpened(ChestId));
    IsOpened = true;
  };
  const auto fail = [this, log](const std::exception& error) {
    Error(LogOf<OpenChestModel>(), log("OnOpenChestErrorHandler: "), error);
    Problem = error.what();
  };
  const auto chests = Checked(_services.Rooms.Room())->RequestContext<ChestContext>();
  chests->OpenChest(id).Subscribe(take, fail).AddTo(Alive);
  ChestId = id;
  ChestSkinName = skin;
}

// --- The view models ---

void ChestRewardViewModel::OnInitialize() {
  const std::string atlas = AtlasOf(Model->Reward);
  if (!atlas.empty()) LoadIcon(Icon, atlas, IconHelper::FixSpriteName(Model->Reward.IconName));
}

void OpenChestViewModel::OnInitialize() {
  Show(Model->Rewards, Rewards);
  When(Model->IsOpened).Subscribe([this](bool) { LoadRewards(); }).AddTo(Alive);
  When(Model->Problem).Subscribe([this](const std::string& problem) { ShowProblem(problem); }).AddTo(Alive);
  When(Model->ChestId).Subscribe([this](int) { StartIdleSound(); }).AddTo(Alive);
  LoadRig(ChestRigSkeletonBuilderResult, StaticRigSkeletonDescriptor::FromResourceId("rigs_ui_chests"),
          [this] { Model->Dispose(); });
}

// Loads the rewards' pictures, which may take a while.
void OpenChestViewModel::LoadRewards() {
  std::vector<std::string> atlases;
  for (const auto& reward : Model->Rewards) {
    if (const std::string atlas = AtlasOf(reward->Reward); !atlas.empty()) atlases.push_back(atlas);
  }
  if (atlases.empty()) {
    LoadingProgressFillAmount = 1;
    return;
  }
  Services.Resources
      .Load(
          atlases, nullptr, [this] { Model->Dispose(); },
          [this](float progress) { LoadingProgressFillAmount = progress; })
      .AddTo(Alive);
}

void OpenChestViewModel::ShowProblem(const std::string& problem) {
  const auto close = [model = Model->shared_from_this()] { model->Dispose(); };
  SystemMessage(Services.Screens, Localize("SERVER_ERROR"), problem,
                {{Localize("BUTTON_OKAY_TEXT"), close, /* IsDefault = */ true}});
}

// --- Taps ---

void OpenChestViewModel::Open() {
  IsClosed = false;
  Run(Services.Routines, ShowOpenChestAnimation());
  _idleSound.Dispose();
  PlaySound("Open");
}

Coroutine OpenChestViewModel::ShowOpenChestAnimation() {
  const auto isLoaded = [this] { return LoadingProgressFillAmount >= 0.999f; };
  ChestAnimationSequence = {"open", "open_idle"};
  co_yield 1.0f;
  if (!isLoaded()) ContentState = "Preloader";
  while (!isLoaded()) co_yield 0.3f;
  ContentState = "SingleReward";
  ShowNextReward();
}

void OpenChestViewModel::ShowNextReward() {
  if (_currentRewardIndex >= Rewards.Items().Count()) {
    ContentState = "AllRewards";
    return PlaySound("Final");
  }
  Reward = Rewards.Items()[_currentRewardIndex++];
  RewardRotation = {0, 270, 0};
  PlaySound("Loot");
  _turn.Play();
}

// --- Sounds ---

void OpenChestViewModel::StartIdleSound() {
  PlaySound("Appear");
  const std::string idle = GetChestEventPostfix("Idle");
  if (idle.empty()) return;
  const std::uint64_t source = IGameEventSoundLoop::NewSourceId();
  Services.Events.Publish(GameViewEventOpenChestLoop({idle}, {source, true, true}));
  _idleSound = Disposable::Of(
      [&events = Services.Events, source] { events.Publish(GameViewEventOpenChestLoop({}, {source})); });
  _idleSound.AddTo(Alive);
}

void OpenChestViewModel::PlaySound(const char* step) {
  const std::string postfix = GetChestEventPostfix(step);
  if (!postfix.empty()) Services.Events.Publish(GameViewEventOpenChests({postfix}));
}

std::string OpenChestViewModel::GetChestEventPostfix(const char* step) const {
  static const std::map<int, std::string> ChestNamesById{{1, "Simple"}, {2, "Gold"}, {3, "Black"}};
  const auto name = ChestNamesById.find(Model->ChestId);
  return name == ChestNamesById.end() ? "" : name->second + "/" + name->second + "Chest_" + step;
}

}  // namespace kelpo
