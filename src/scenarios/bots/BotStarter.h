#pragma once

#include <functional>
#include <memory>

#include "definitions/ConfigurationOfBots.h"
#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class BotEntity;
class PathWorld;

// Lets a client play by itself: its own player gets a bot whenever he comes to life. It must be there before
// the match is, as it only hears of obstacles that come. Where a server runs the match, bots need none of it.
class BotStarter final : public Entity, public ISteppable, public IListener {
 public:
  Property<class Match*> Match{this, "Match", Replicated};
  BotParameters Parameters;
  std::function<void()> StopAction;  // the match is over; may be told twice

  BotStarter();
  ~BotStarter() override;
  void Rules(ListenerContext& context) override;
  void Step() override;

 private:
  PathWorld& Paths();  // which only a server's arena has
  void Stop() const;

  BotEntity* _bot = nullptr;
  std::unique_ptr<PathWorld> _paths;
};

}  // namespace kelpo
