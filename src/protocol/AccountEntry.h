#pragma once

#include "protocol/ConnectionMessages.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

// Users, accounts and changes of profiles, as servers keep them. None of it is sent to the client.

ENUMERATION(AccountTypeCode, "Brantix.Common.Entities.Enums", Unknown = 0, Device = 1, SocialGoogle = 2,
            SocialApple = 3, ServerToken = 10, Mob = 100)

ENUMERATION(RegistrationTypeCode, "Brantix.Common.Entities.Enums", Success = 0, Exists = 1,
            InvalidAccountType = 2, Error = 3)

ENUMERATION(CreateProfileResultCode, "Brantix.Common.Entities.Enums", Success = 0, DuplicateName = 1,
            ExistProfile = 2, InvalidLength = 3, AnyError = 10)

ENUMERATION(InventoryItemSlot, "Brantix.Common.Entities", Skin = 1, Backpack = 2, WeaponStandard = 10,
            WeaponUltimate = 11, PerkSlot0 = 100, PerkSlot1 = 101, PerkSlot2 = 102, PerkSlot3 = 103)

// One way to log in.
struct AccountEntry {
  AccountTypeCode AccountType{};
  String AccountId;
  Secret Token;
  DateTime DateAdd;
};

struct UserEntry {
  std::int64_t Id = 0;
  UserRoleCode Role{};
  bool IsActive = false;
  DateTime DateRegistration;
  List<AccountEntry> Accounts;
};

struct LoginResultEntry {
  Optional<UserEntry> UserData;
  LoginResultTypeCode ResultCode{};
  std::uint8_t AccessFlags = 0;
  String BanMessage;
  DateTime BanDate;
};

struct CreateProfileResult {
  CreateProfileResultCode Code{};
  Optional<UserProfileEntry> Profile;
};

// The changes of a profile. Absent members didn't change.
struct UserProfileDiffDto {
  std::int64_t Id = 0;
  String Name;
  Optional<int> Level;
  Optional<int> LatestShownLevel;
  Optional<bool> IsTutorialShown;
  Map<int, UserInventoryItemDto> InventoryItems;
  Map<InventoryItemSlot, int> InventorySlots;
  Map<ResourceType, int> Resources;
  Map<MaterialType, int> Materials;
  Map<int, int> Chests;
};

}  // namespace kelpo
