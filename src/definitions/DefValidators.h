#pragma once

#include <optional>
#include <string>

namespace kelpo {

class BaseDataFacade;
struct DefinitionsDto;

// These functions describe the first fault that they find, or return nothing if there is none. ValidateDefs
// calls all the others.
std::optional<std::string> ValidateDefs(const BaseDataFacade& defs);

// Finds numbers with which the game would hang or run out of memory. This is the only one that a client calls
// for the definitions of a server.
std::optional<std::string> ValidateNumbers(const DefinitionsDto& definitions);

// Finds records and names that are missing: no match could start, or errors would follow each other in it.
std::optional<std::string> ValidateSettings(const BaseDataFacade& defs);

// A new player must own the items that are equipped at the start.
std::optional<std::string> ValidateInitialInventory(const BaseDataFacade& defs);

// Finds items whose upgrades or attribute modifiers aren't defined, or that nobody could use. Also finds
// kinds of items that bots need and that don't exist.
std::optional<std::string> ValidateItems(const BaseDataFacade& defs);

// Finds items that a new player wears but that don't exist, don't fit their slot or are worn twice: new
// players couldn't play, or would be invisible.
std::optional<std::string> ValidateEquipment(const BaseDataFacade& defs);

// Finds perks, weapons and traps that a match can't create, as it knows no such kind or lacks a part.
std::optional<std::string> ValidateKinds(const BaseDataFacade& defs);

// Finds faults in the schedule of levels, which the server follows, and levels in it whose matches would
// never end or be over before their players come. Clients don't read the schedule's times.
std::optional<std::string> ValidateSchedule(const BaseDataFacade& defs);

// Finds resources that expire after so long a time that players' profiles couldn't be read any more.
std::optional<std::string> ValidateResourceExpire(const BaseDataFacade& defs);

// Finds levels that need something undefined: a match there would fail. Also finds those with more collectors
// than spawn zones for them: some would be missing.
std::optional<std::string> ValidateLevels(const BaseDataFacade& defs);

// Finds what the tutorial's script needs: without it, all new players would get stuck there.
std::optional<std::string> ValidateTutorial(const BaseDataFacade& defs);

// Finds milestones and drops that refer to something undefined, chests that players would get but not see in
// the menu, and chests that can't be opened: an enemy with such a chest would never die.
std::optional<std::string> ValidateRewards(const BaseDataFacade& defs);

}  // namespace kelpo
