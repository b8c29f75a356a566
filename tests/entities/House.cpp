#include "entities/House.h"

namespace kelpo::house {

void RegisterTypes() {
  TypeRegistry& types = Types();
  types.Add<Clock>("House.Clock");
  types.Add<Countdown>("House.Countdown");
  types.Add<Lamp>("House.Lamp");
  types.Add<Room>("House.Room");
  types.Add<Watcher>("House.Watcher");
  types.Add<MList<Lamp*>>("MList<House.Lamp>");
  types.Add<MSet<Room*>>("MSet<House.Room>");
  types.Add<MDictionary<int, int>>("MDictionary<int,int>");
}

void Watcher::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const Watcher& watcher) { return watcher.Room->Title; })
      .OfRuleName("Rule_Watcher_1")
      .BindToValue([this](const std::string& title) { Diary.push_back("title " + title); });
  context.For(this)
      .On([](const Watcher& watcher) { return watcher.Room->Light->IsLit; })
      .OfRuleName("Rule_Watcher_2")
      .RunOldNew([this](bool old, bool now) {
        Diary.push_back(std::string(old ? "lit" : "dark") + (now ? " to lit" : " to dark"));
      });
  context.For(this)
      .On([](const Watcher& watcher) { return watcher.Room->Light->Flickered; })
      .OfRuleName("Rule_Watcher_3")
      .Called([this](int times) { Diary.push_back("flicker " + std::to_string(times)); });
  context.For(this)
      .On([](const Watcher& watcher) { return watcher.Room->Spares; })
      .OfRuleName("Rule_Watcher_4")
      .BindCollection([this](const CollectionEvent& event) {
        constexpr const char* Names[] = {"spare added", "spare removed", "spares cleared"};
        Diary.push_back(Names[int(event.Change)]);
      });
}

TestHouse::TestHouse(int playerId)
    : World((RegisterTypes(), playerId)), Clock(Container.Create<house::Clock>()) {}

void TestHouse::Wait(TimeSpan time) {
  LoopProvider.FrameDuration = time;
  LoopProvider.Update();
  Clock.Now = LoopProvider.GameNow;
}

std::string TestHouse::NewEvents() {
  std::string text;
  for (const AnyNetEvent& event : Dispatcher.Log.Since(_read)) text += ToString(event) + "\n";
  _read = Dispatcher.Log.LastEventNumber;
  return text;
}

}  // namespace kelpo::house
