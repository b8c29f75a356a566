#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <tuple>
#include <vector>

#include "foundation/TimeSpan.h"
#include "foundation/Vector2.h"
#include "simulation/MatchRules.h"

namespace kelpo {

class BaseWeapon;
class Profile;
class World;

// Compares what players see at once, without waiting for the server, with what the server makes of it: their
// shots, their way, their perks and their ammunition. There may be a difference only after something that the
// game couldn't know yet, such as what others do to the player.
class ActionRules {
 public:
  explicit ActionRules(Complaint complain) : _complain(std::move(complain)) {}

  void OnServerTick(const World& server);
  void OnClientFrame(const World& client);

 private:
  // What a player has in one of the client's ticks.
  struct State {
    bool HasShot = false;
    bool IsStriking = false;  // with a weapon whose blows take some time
    Vector2 Position{};
    std::vector<float> EmptyCells{};  // of each weapon's clip
  };
  struct SeenTick : State {
    TimeSpan Made, Known;  // the match's time on the server, and on the client
  };
  struct AppliedTick : State {
    int Number = 0;
    bool IsMerged = true;  // the server has made one step for this tick and the next one
  };
  struct Ammo {
    std::vector<int> Rounds;  // on client and server
    TimeSpan Changed{};       // the server's time
    int Tick = 0;             // the client's, then
    TimeSpan WrongSince{};
  };
  struct Participant {
    const World* Client = nullptr;     // their present game
    std::map<int, SeenTick> Seen;      // by number
    std::vector<AppliedTick> Applied;  // by the server, in its present tick
    int LastApplied = 0;
    State Now;  // on the server
    std::vector<const void*> Effects;
    std::set<const void*> Striking;         // weapons
    bool CouldAct = false, IsFree = false;  // to act, in the last tick of the server and in both last ones
    int Life = 0;
    TimeSpan Surprised{};  // when something happened last that the client couldn't predict

    // What each rule remembers.
    struct {
      bool AreAllowed = false;
      int Count = 0;  // of those that weren't allowed
    } SkippedSteps;
    struct {
      bool IsExact = false;  // the same on both sides since the player last couldn't act
      int Corrections = 0;   // longer than allowed
    } Position;
    bool MayBlowsDiffer = true;                             // until none lasts any more
    bool MayClipsDiffer = true;                             // until all are full again, or a new life begins
    std::optional<std::tuple<std::uint8_t, Vector2>> Perk;  // that they used, and where they aimed
    std::map<const BaseWeapon*, Ammo> Ammunition;
  };
  // A tick of a client that the server has applied.
  struct Tick {
    const class Player& Player;
    ActionRules::Participant& Participant;
    const SeenTick& Seen;
    const AppliedTick& Applied;
    bool IsSurprised;  // soon after something that the client couldn't predict
  };

  void ReadLog(const World& server);
  void NoteSurprises(const Player& player, Participant& participant);
  void CompareTicks(const Player& player, Participant& participant);
  void CompareTick(const Tick& tick);
  void CheckSkippedStep(const Tick& tick);
  void CheckPosition(const Tick& tick);
  void CheckBlow(const Tick& tick);
  void CheckClip(const Tick& tick);
  void Expect(const Tick& tick, bool holds, const std::string& rule) const;
  void CheckPerk(const Player& player, Participant& participant);
  void CompareAmmo(const Profile& own, const Profile& original, Participant& participant, TimeSpan known);

  const Complaint _complain;
  const World* _server = nullptr;
  TimeSpan _now{};                           // the match's time on the server
  std::map<int, Participant> _participants;  // by id
  int _lastEvent = 0;
};

}  // namespace kelpo
