#include "ui/events/GameViewEvents.h"

#include "ui/events/GameEventBus.h"

namespace kelpo {

void RegisterGameViewEvents() {
  RegisterGameEvents<GameViewEventBackButtonClick, GameViewEventBattleButtonClick,
                     GameViewEventForwardButtonClick, GameViewEventStandardButtonClick,
                     GameViewEventUnknownButtonClick, GameViewEventShareFeedbackButtonClick,
                     GameViewEventMatchmakingExitButtonClick, GameViewEventBackPackSelectButtonClick,
                     GameViewEventPerkSelectButtonClick, GameViewEventStandardWeaponSelectButtonClick,
                     GameViewEventUltimateWeaponSelectButtonClick, GameViewEventBackPackUpgradeButtonClick,
                     GameViewEventPerkUpgradeButtonClick, GameViewEventStandardWeaponUpgradeButtonClick,
                     GameViewEventUltimateWeaponUpgradeButtonClick, GameViewEventMusicInMeta,
                     GameViewEventOpenChests, GameViewEventOpenChestLoop, GameViewEventStickerShown,
                     GameViewEventTutorialSound, GameViewEventMatchStartCountdownChanged,
                     GameViewEventMatchStartCountdownZero, GameViewEventMatchResultGood,
                     GameViewEventMatchResultBad, GameViewEventMatchResultPlayerReaction,
                     GameViewEventMatchResultMusic, GameViewEventBattleMusic, GameViewEventCollectorActive,
                     GameViewEventEnemyAttack, GameViewEventEnemyDeath, GameViewEventEnemyVoice,
                     GameViewEventPerkAppear, GameViewEventPerkDisappear, GameViewEventPlayerAffectActivate,
                     GameViewEventPlayerAffectDeactivate, GameViewEventPlayerAffectReaction,
                     GameViewEventPlayerAffectLoop, GameViewEventPlayerDamaged, GameViewEventPlayerLowHP,
                     GameViewEventPlayerDied, GameViewEventPlayerKelpoCollected, GameViewEventPlayerSpawn,
                     GameViewEventPlayerTaunt, GameViewEventPlayerNoAmmo, GameViewEventPlayerPickup,
                     GameViewEventPlayerFootsteps, GameViewEventSkillActivate, GameViewEventSkillDeactivate,
                     GameViewEventWeaponAttack, GameViewEventWeaponAttackLoop, GameViewEventWeaponChanged>(
      "Game.Client.Plinth.GameViewEvents");
  RegisterGameEvents<GameViewEventFirstGameStart, GameViewEventLaunchedByNotification,
                     GameViewEventFirstConnectionToServer, GameViewEventBaseResourcesLoadedFirstTime,
                     GameViewEventFailureRestart, GameViewEventGoToStore,
                     GameViewEventMatchResourcesAreLoaded, GameViewEventMatchResourcesAreWarmedUp>(
      "Game.Client.Plinth.GameViewEvents.System");
  RegisterGameEvents<GameViewEventTitleScreenViewEnabled, GameViewEventRegistrationViewEnabled,
                     GameViewEventMatchmakingViewEnabled, GameViewEventArsenalViewEnabled,
                     GameViewEventChestsScreenViewEnabled, GameViewEventMatchResultsViewEnabled>(
      "Game.Client.Plinth.GameViewEvents.Screens");
}

}  // namespace kelpo
