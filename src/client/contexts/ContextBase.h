#pragma once

#include <functional>

#include "foundation/Coroutine.h"
#include "foundation/DateTime.h"
#include "reactive/CompositeDisposable.h"
#include "reactive/Reactive.h"

namespace kelpo {

class GameController;
class GameServerAPI;

// What a room knows of one thing, as the profile or the chests: it hears what the server says of it, tells
// the server what the player wants, and screens follow its properties. It lives as long as its room.
//
// One that needs others names them, and finds them by RequestContext:
//
//     using Dependencies = ContextTypes<UserProfileContext>;
class ContextBase : public ReactiveObject {
 public:
  explicit ContextBase(GameController& client);

  Reactive<bool> IsInitialized{this, "IsInitialized"};

  // What it does first. The room is ready when the routines of all its contexts have ended.
  virtual Coroutine Initialize() = 0;
  void OnInitialized();
  void Dispose();

 protected:
  virtual void OnDispose() {}

  // Timed work, until the result ends or the context does.
  Disposable Run(Coroutine routine);

  // Keeps telling how many seconds are left until a time of the server's clock. It counts a minute more: the
  // server may take a while.
  Coroutine CountDown(std::function<DateTime()> end, Reactive<int>& secondsLeft);

  GameController& Client;
  GameServerAPI& Api;
  CompositeDisposable Alive;  // what ends with it
};

}  // namespace kelpo
