#pragma once

#include <functional>

#include "foundation/Coroutine.h"
#include "foundation/DateTime.h"
#include "reactive/CompositeDisposable.h"
#include "reactive/Reactive.h"

namespace kelpo {

class GameController;
class GameServerAPI;

// What the client knows about one subject, such as the profile or the chests. A context handles the server's
// messages about it and sends the player's requests; screens observe its properties. It lives as long as its
// room.
//
// A context that uses others lists them, and gets them by BaseRoom::RequestContext:
//
//     using Dependencies = ContextTypes<UserProfileContext>;
class ContextBase : public ReactiveObject {
 public:
  explicit ContextBase(GameController& client);

  Reactive<bool> IsInitialized{this, "IsInitialized"};

  // Runs first. The room is ready when the Initialize coroutines of all its contexts have ended.
  virtual Coroutine Initialize() = 0;
  void OnInitialized();
  void Dispose();

 protected:
  virtual void OnDispose() {}

  // Runs a coroutine until it ends, or until the result or this context is disposed.
  Disposable Run(Coroutine routine);

  // Sets `secondsLeft` every 5 seconds to the time that is left until `end`, by the server's clock. One
  // minute is added, as the server may react late, unless that makes a full day: menus show hours and minutes
  // only, so it would read 00:00.
  Coroutine CountDown(std::function<DateTime()> end, Reactive<int>& secondsLeft);

  GameController& Client;
  GameServerAPI& Api;
  CompositeDisposable Alive;  // disposed together with this context
};

}  // namespace kelpo
