#pragma once

#include "entities/ListenerContext.h"
#include "entities/MDictionary.h"
#include "entities/MList.h"
#include "entities/MSet.h"
#include "entities/Property.h"
#include "entities/Signal.h"
#include "entities/World.h"
#include "foundation/TimeSpan.h"

namespace kelpo::house {

// A house with rooms, lamps and somebody who looks after them: small classes in the form in which all
// entities are written, for the tests of what carries them.

class Clock final : public Entity, public ISingleton {
 public:
  Property<TimeSpan> Now{this, "Now", Replicated};
};

class Countdown final : public Entity, public ISubEntity {
 public:
  Property<class Clock*> Clock{this, "Clock"};
  Property<TimeSpan> Started{this, "Started", Replicated};
  Property<TimeSpan> Duration{this, "Duration", Replicated};
  Property<bool> IsStarted{this, "IsStarted", Replicated};

  void Start(TimeSpan duration) {
    Started = Clock->Now;
    Duration = duration;
    IsStarted = true;
  }
  bool IsFinished() const { return IsStarted && Clock->Now() - Started() >= Duration(); }
};

// Stays lit for a while after somebody switched it on.
class Lamp final : public Entity, public IListener {
 public:
  Property<bool> IsLit{this, "IsLit", Replicated};
  Property<float> Power{this, "Power", Replicated};
  Property<Countdown*> Afterglow{this, "Afterglow", Replicated};
  Signal<int> Flickered{this, "Flickered", 1002};

  void SwitchOn() {
    IsLit = true;
    Afterglow->Start(2s);
  }

  void Rules(ListenerContext& context) override {
    context.For(this)
        .On([](const Lamp& lamp) { return lamp.Afterglow->IsFinished(); })
        .OfRuleName("Rule_Lamp_1")
        .BindToValue([this](bool finished) {
          if (finished) IsLit = false;
        });
  }
};

class Room final : public Entity {
 public:
  Property<std::string> Title{this, "Title", Replicated};
  Property<Lamp*> Light{this, "Light", Replicated | OwnsContent};
  Property<MList<Lamp*>*> Spares{this, "Spares", Replicated};
  Property<MSet<Room*>*> Neighbours{this, "Neighbours", Replicated};
  Property<MDictionary<int, int>*> Prices{this, "Prices", Replicated};
};

// Writes down what happens in a room.
class Watcher final : public Entity, public IListener {
 public:
  Property<house::Room*> Room{this, "Room"};
  std::vector<std::string> Diary;

  void Rules(ListenerContext& context) override;
};

void RegisterTypes();

// A world with those classes and a clock that the test moves.
class TestHouse : public World {
 public:
  explicit TestHouse(int playerId = 0);

  template <typename T>
  T& Add(const std::function<void(T&)>& initializer = nullptr) {
    return Container.Create<T>(initializer);
  }
  // One frame later.
  void Wait(TimeSpan time);
  // What the other side would be told since the last time, a line each.
  std::string NewEvents();

  house::Clock& Clock;

 private:
  int _read = 0;
};

}  // namespace kelpo::house
