#pragma once

#include <memory>
#include <optional>
#include <string>

#include "app/fixtures/ClientDisplay.h"
#include "client/fixtures/HeadlessClient.h"
#include "client/fixtures/OwnBot.h"
#include "client/rooms/PVPRoom.h"
#include "foundation/Rnd.h"
#include "simulation/DisplayRules.h"

namespace kelpo {

class InventoryItem;

// Somebody who spends the evening with the game. They may use several devices with the same account.
struct Person {
  std::string Name;
  std::string Account;      // the device id with which they log in everywhere
  bool HasDisplay = false;  // their devices show everything; the others save the time for that
  bool PlaysAgain = true;
  int Results = 0;  // how many matches they have played to the results
};

// A game, usually without a display, and the person who uses it. They register, play the tutorial, do things
// in the menus, and play match after match. When the game reports an error, they start again.
class SimulatedPlayer final : public HeadlessClient {
 public:
  SimulatedPlayer(Person& person, const IClock& clock, MakeTcpClient connect, int seed);
  ~SimulatedPlayer();

  Person& Owner;
  Complaint Complain;  // called when the game has done something wrong

  void RunFrame(TimeSpan elapsed);

  PVPRoom* Match() const { return dynamic_cast<PVPRoom*>(Client.Rooms.Room()); }  // null: not in a match
  std::string ToString() const;

 private:
  void OnDefinitions(const DefsResponse& response) override;
  Coroutine LoadResources(DefsResponse definitions);
  Coroutine StartAgain();
  void OnRoomReady(RoomTypeCode code);
  void LeaveRoom();
  Coroutine Register();
  Coroutine PlayTutorial();
  Coroutine UseMenu();
  Coroutine TapUpgrade();
  void OpenChest();
  void Equip();
  Coroutine WaitInQueue();
  Coroutine PlayMatch();

  Rnd _chance;
  const std::uint64_t _loading, _activity;  // tags of coroutines; the activity ends with the room
  bool _seesError = false;
  std::unique_ptr<OwnBot> _bot;
  std::unique_ptr<ClientDisplay> _display;  // null: none
  std::optional<DisplayRules> _displayRules;
  CompositeDisposable _subscriptions, _ofRoom;
};

}  // namespace kelpo
