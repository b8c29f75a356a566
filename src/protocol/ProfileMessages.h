#pragma once

#include "protocol/ItemOutOfChest.h"
#include "protocol/PlayerMessage.h"
#include "protocol/StatusCode.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

ENUMERATION(BuyTypeCode, "Brantix.Common.Entities.Enums", Success = 0, NoResource = 1, Duplicate = 2,
            Error = 3)

ENUMERATION(UpdateInventoryStatus, "Brantix.Common.Entities.Enums", Success = 0, NoCard = 1, NoMaterial = 2,
            NoResource = 3, NoGoldKelpo = 4, UnknownError = 100)

ENUMERATION(CreateProfileStatus, "Game.Common.Protocol.PlayerMessage", Success = 0, InvalidLength = 1,
            Duplicate = 2, ServerError = 3)

ENUMERATION(ChangeNameStatus, "Game.Common.Protocol.PlayerMessage", Success = 0, InvalidLength = 1,
            ServerError = 2)

struct GetProfileRequest : PlayerMessage {
  MESSAGE(GetProfileRequest, GetProfileC2S, PacketId)
};

// The whole profile. The server also sends it without a request.
struct GetProfileResponse : PlayerMessage {
  Optional<UserProfileEntry> Diff;

  MESSAGE(GetProfileResponse, GetProfileS2C, PacketId, Diff)
};

struct CreateProfileRequest : PlayerMessage {
  String UserName;

  MESSAGE(CreateProfileRequest, CreateProfileC2S, PacketId, UserName)
};

struct CreateProfileResponse : PlayerMessage {
  CreateProfileStatus Status{};

  MESSAGE(CreateProfileResponse, CreateProfileS2C, PacketId, Status)
};

struct ChangeNameOperationRequest : PlayerMessage {
  String Name;

  MESSAGE(ChangeNameOperationRequest, ChangeNameC2S, Name, PacketId)
};

struct ChangeNameOperationResponse : PlayerMessage {
  ChangeNameStatus Status{};

  MESSAGE(ChangeNameOperationResponse, ChangeNameS2C, Status, PacketId)
};

// Stores the equipped items.
struct SaveInventorySlotsRequest : PlayerMessage {
  Optional<InventorySlotEntry> Slots;

  MESSAGE(SaveInventorySlotsRequest, SaveInventorySlots, PacketId, Slots)
};

struct ChangeBodyOperationRequest : PlayerMessage {
  int BodyId = 0;

  MESSAGE(ChangeBodyOperationRequest, ChangeBodyC2S, PacketId, BodyId)
};

struct ChangeBodyOperationResponse : PlayerMessage {
  bool Result = false;

  MESSAGE(ChangeBodyOperationResponse, ChangeBodyS2C, PacketId, Result)
};

struct BuyOperationRequest : PlayerMessage {
  int GoodId = 0;

  MESSAGE(BuyOperationRequest, BuyC2S, PacketId, GoodId)
};

struct BuyOperationResponse : PlayerMessage {
  BuyTypeCode BuyResult{};

  MESSAGE(BuyOperationResponse, BuyS2C, PacketId, BuyResult)
};

// Upgrades an owned item.
struct UpdateInventoryOperationRequest : PlayerMessage {
  int InventoryId = 0;

  MESSAGE(UpdateInventoryOperationRequest, UpdateInventoryC2S, PacketId, InventoryId)
};

struct UpdateInventoryOperationResponse : PlayerMessage {
  UpdateInventoryStatus Status{};

  MESSAGE(UpdateInventoryOperationResponse, UpdateInventoryS2C, PacketId, Status)
};

struct ChestOpenOperationRequest : PlayerMessage {
  int ChestId = 0;

  MESSAGE(ChestOpenOperationRequest, ChestOpenC2S, ChestId, PacketId)
};

struct ChestOpenOperationResponse : PlayerMessage {
  StatusCode Status{};
  List<ItemOutOfChest> Items;

  MESSAGE(ChestOpenOperationResponse, ChestOpenS2C, Status, PacketId, Items)
};

// The latest level-up that was shown to the player.
struct UpdateShownLevelRequest : PlayerMessage {
  int ShownLevel = 0;

  MESSAGE(UpdateShownLevelRequest, UpdateShownLevelC2S, PacketId, ShownLevel)
};

struct UpdateShownLevelResponse : PlayerMessage {
  int ShownLevel = 0;

  MESSAGE(UpdateShownLevelResponse, UpdateShownLevelS2C, PacketId, ShownLevel)
};

// The player finished the tutorial and delivered KelpoCount kelpos in it.
struct SetTutorialShownRequest : PlayerMessage {
  int KelpoCount = 0;

  MESSAGE(SetTutorialShownRequest, SetTutorialShownC2S, PacketId, KelpoCount)
};

struct SetTutorialShownResponse : PlayerMessage {
  MESSAGE(SetTutorialShownResponse, SetTutorialShownS2C, PacketId)
};

struct GetTutorialPlayerC2S : PlayerMessage {
  MESSAGE(GetTutorialPlayerC2S, GetTutorialPlayerC2S, PacketId)
};

// The player's equipment in the tutorial.
struct GetTutorialPlayerS2C : PlayerMessage {
  Optional<InventorySlotEntry> Inventory;

  MESSAGE(GetTutorialPlayerS2C, GetTutorialPlayerS2C, PacketId, Inventory)
};

}  // namespace kelpo
