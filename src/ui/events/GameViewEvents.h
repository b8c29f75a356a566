#pragma once

#include "ui/events/GameEvent.h"

namespace kelpo {

// The events that the game's screens and views publish for sounds and analytics. GameEvent.h has the parts
// that they can have.

// Buttons. They are named in templates, so that a button and its sound are defined in one place.

struct GameViewEventBackButtonClick final : IGameEvent {};
struct GameViewEventBattleButtonClick final : IGameEvent {};
struct GameViewEventForwardButtonClick final : IGameEvent {};
struct GameViewEventStandardButtonClick final : IGameEvent {};
struct GameViewEventUnknownButtonClick final : IGameEvent {};
struct GameViewEventShareFeedbackButtonClick final : IGameEvent {};
struct GameViewEventMatchmakingExitButtonClick final : IGameEvent {};

// The player equips an item (only published in the game's first session), or upgrades one.

struct GameViewEventBackPackSelectButtonClick final : IGameEvent {};
struct GameViewEventPerkSelectButtonClick final : IGameEvent {};
struct GameViewEventStandardWeaponSelectButtonClick final : IGameEvent {};
struct GameViewEventUltimateWeaponSelectButtonClick final : IGameEvent {};
struct GameViewEventBackPackUpgradeButtonClick final : GameEvent<IGameEventWithParams> {
  using GameEvent::GameEvent;
};
struct GameViewEventPerkUpgradeButtonClick final : GameEvent<IGameEventWithParams> {
  using GameEvent::GameEvent;
};
struct GameViewEventStandardWeaponUpgradeButtonClick final : GameEvent<IGameEventWithParams> {
  using GameEvent::GameEvent;
};
struct GameViewEventUltimateWeaponUpgradeButtonClick final : GameEvent<IGameEventWithParams> {
  using GameEvent::GameEvent;
};

// In the menus.

struct GameViewEventMusicInMeta final : IGameEvent {};
struct GameViewEventOpenChests final : GameEvent<IGameEventIdPostfix> {
  using GameEvent::GameEvent;
};
struct GameViewEventOpenChestLoop final : GameEvent<IGameEventIdPostfix, IGameEventSoundLoop> {
  using GameEvent::GameEvent;
};
struct GameViewEventStickerShown final : GameEvent<IGameEventIdPostfix> {
  using GameEvent::GameEvent;
};
struct GameViewEventTutorialSound final : GameEvent<IGameEventIdPostfix> {
  using GameEvent::GameEvent;
};
struct GameViewEventMatchStartCountdownChanged final : IGameEvent {};
struct GameViewEventMatchStartCountdownZero final : IGameEvent {};
struct GameViewEventMatchResultGood final : IGameEvent {};
struct GameViewEventMatchResultBad final : IGameEvent {};
struct GameViewEventMatchResultPlayerReaction final : GameEvent<IGameEventIdPostfix> {
  using GameEvent::GameEvent;
};
struct GameViewEventMatchResultMusic final : GameEvent<IGameEventIdPostfix> {
  using GameEvent::GameEvent;
};

// In a match.

struct GameViewEventBattleMusic final : GameEvent<IGameEventIdPostfix> {
  using GameEvent::GameEvent;
};
struct GameViewEventCollectorActive final : GameEvent<IGameEventWithPosition, IGameEventSoundLoop> {
  using GameEvent::GameEvent;
};
struct GameViewEventEnemyAttack final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventEnemyDeath final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventEnemyVoice final : GameEvent<IGameEventWithTransform, IGameEventSoundLoop> {
  using GameEvent::GameEvent;
};
struct GameViewEventPerkAppear final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPerkDisappear final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerAffectActivate final : GameEvent<IGameEventIdPostfix, IGameEventWithTransform> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerAffectDeactivate final : GameEvent<IGameEventIdPostfix, IGameEventWithTransform> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerAffectReaction final : GameEvent<IGameEventIdPostfix, IGameEventWithTransform> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerAffectLoop final : GameEvent<IGameEventIdPostfix, IGameEventSoundLoop> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerDamaged final : GameEvent<IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerLowHP final : GameEvent<IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerDied final : GameEvent<IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerKelpoCollected final : GameEvent<IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerSpawn final : GameEvent<IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerTaunt final : GameEvent<IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerNoAmmo final : GameEvent<IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerPickup final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventPlayerFootsteps final : GameEvent<IGameEventWithTransform, IGameEventSoundLoop> {
  using GameEvent::GameEvent;
};
struct GameViewEventSkillActivate final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventSkillDeactivate final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventWeaponAttack final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
  using GameEvent::GameEvent;
};
struct GameViewEventWeaponAttackLoop final
    : GameEvent<IGameEventIdPostfix, IGameEventWithTransform, IGameEventSoundLoop> {
  using GameEvent::GameEvent;
};
struct GameViewEventWeaponChanged final : IGameEvent {};

// The start of the program, and the loading of what it needs.

struct GameViewEventFirstGameStart final : IGameEvent {};
struct GameViewEventLaunchedByNotification final : IGameEvent {};
struct GameViewEventFirstConnectionToServer final : IGameEvent {};
struct GameViewEventBaseResourcesLoadedFirstTime final : IGameEvent {};
struct GameViewEventFailureRestart final : IGameEvent {};
struct GameViewEventGoToStore final : IGameEvent {};
struct GameViewEventMatchResourcesAreLoaded final : IGameEvent {};
struct GameViewEventMatchResourcesAreWarmedUp final : IGameEvent {};

// Screens that are opened.

struct GameViewEventTitleScreenViewEnabled final : IGameEvent {};
struct GameViewEventRegistrationViewEnabled final : IGameEvent {};
struct GameViewEventMatchmakingViewEnabled final : IGameEvent {};
struct GameViewEventArsenalViewEnabled final : IGameEvent {};
struct GameViewEventChestsScreenViewEnabled final : IGameEvent {};
struct GameViewEventMatchResultsViewEnabled final : GameEvent<IGameEventWithParams> {
  using GameEvent::GameEvent;
};

// Registers all of these events, at the start of the program.
void RegisterGameViewEvents();

}  // namespace kelpo
