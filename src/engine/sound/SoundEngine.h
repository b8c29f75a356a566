#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "engine/stage/Handle.h"
#include "machine/Loading.h"
#include "machine/Worker.h"

namespace kelpo {

class SceneObject;
class Stage;

// Plays the events of the loaded banks: stage.The<SoundEngine>(). For the main thread only.
class SoundEngine {
 public:
  explicit SoundEngine(Stage& stage);

  // Banks are read in the background.
  enum class BankState { Absent, Loading, Loaded, Failed };
  void LoadBank(const std::string& name, std::vector<std::byte> file);  // throws if that name is taken
  BankState StateOf(const std::string& name) const;
  std::string ErrorOf(const std::string& name) const;  // why it failed
  void UnloadBank(const std::string& name);            // and stops its sounds

  // By path, or by id as a text; null when no loaded bank has it.
  std::shared_ptr<const SoundEvent> FindEvent(const std::string& pathOrId) const;

  // Returns a new sound, which doesn't play before Start is called.
  std::shared_ptr<Sound> Create(std::shared_ptr<const SoundEvent> event);

  // The sounds that are playing or held by a caller, oldest first.
  const std::vector<std::shared_ptr<Sound>>& Sounds() const { return _sounds; }

  // Sounds in space are heard from this object's position. Flat sounds have a listener of their own, which is
  // always there.
  void SetListener(Handle<SceneObject> object) { _listener = object; }
  int ListenerCount() const { return _listener ? 2 : 1; }

  // Buses have names such as "bus:/SFX". "bus:/" stands for all of them.
  bool StopBus(const std::string& bus);  // at once; false if no event uses this bus
  void SetMuted(const std::string& bus, bool isMuted);
  bool IsMuted(const std::string& bus) const { return _muted.contains("bus:/") || _muted.contains(bus); }

 private:
  struct Bank {
    std::shared_ptr<Loading<std::vector<std::shared_ptr<const SoundEvent>>>> Reading;  // null when it's done
    std::vector<std::shared_ptr<const SoundEvent>> Events;
    std::string Error;
  };

  void Update();

  Stage& _stage;
  std::shared_ptr<Speaker> _speaker;
  std::map<std::string, Bank> _banks;
  std::vector<std::shared_ptr<Sound>> _sounds;
  std::size_t _created = 0;
  std::set<std::string> _muted;
  Handle<SceneObject> _listener;
  Worker _worker;
};

}  // namespace kelpo
