#pragma once

#include <vector>

#include "protocol/ConnectionMessages.h"
#include "protocol/MatchMessages.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

class GameServer;
class MatchHost;
class PlayerSession;

// What a player still gets of the tutorial. The profile's IsTutorialShown only says whether the next login
// begins with it.
enum class TutorialState {
  Next,    // the next room is the tutorial
  Unpaid,  // it was shown, but the player hasn't received its kelpos
  Over
};

// The room in which a connected player is, and what they do in the tutorial, the queue and matches.
class PlayerRoom {
 public:
  PlayerRoom(GameServer& server, PlayerSession& session) : _server(server), _session(session) {}

  TutorialState Tutorial = TutorialState::Over;

  RoomTypeCode Code() const { return _code; }
  void Leave();
  void ReturnToMenu();

  // Returns true for players who read the results of a match, are in the menu, or are just opening the queue.
  bool IsBetweenMatches() const;
  bool HasJustPlayed() const;  // within the last half minute
  const std::vector<std::int64_t>& PlayersOfLastMatch() const { return _playersOfLastMatch; }

  // Requests.
  void Join(const JoinRoomRequest& request);
  void Enter(const EnterRoomRequest&);
  void SendTutorialPlayer(const GetTutorialPlayerC2S&);
  void FinishTutorial(const SetTutorialShownRequest& request);
  void ResetTutorial(const CC_ResetTutorialC2S&);  // for the developers' tools
  void ShowSticker(const ShowStickerRequest& request);
  void LeaveQueue(const ExitMatchMakingRequest&);
  void ForwardInput(const ReadyMsg& input);

 private:
  void Join(RoomTypeCode wanted);
  JoinRoomDescriptor Choose(RoomTypeCode wanted);
  MatchHost* Match() const;  // null: the player isn't in a running one

  GameServer& _server;
  PlayerSession& _session;
  RoomTypeCode _code = RoomTypeCode::Null;
  bool _hasEntered = false;
  bool _hasPlayed = false;
  DateTime _lastPlayed;
  std::vector<std::int64_t> _playersOfLastMatch;  // or of the running one
  DateTime _lastSticker;
};

}  // namespace kelpo
