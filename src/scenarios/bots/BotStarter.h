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

// Lets a bot play for the client's own player: creates a new one whenever the player spawns. Create the
// BotStarter before the match, since it must notice the creation of all obstacles. Bots in a server's world
// don't need it.
class BotStarter final : public Entity, public ISteppable, public IListener {
 public:
  Property<class Match*> Match{this, "Match", Replicated};
  BotParameters Parameters;
  std::function<void()> StopAction;  // called at the end of the match, maybe more than once

  BotStarter();
  ~BotStarter() override;
  void Rules(ListenerContext& context) override;
  void Step() override;

 private:
  PathWorld& Paths();  // created here, because only a server's arena has one
  void Stop() const;

  BotEntity* _bot = nullptr;
  std::unique_ptr<PathWorld> _paths;
};

}  // namespace kelpo
