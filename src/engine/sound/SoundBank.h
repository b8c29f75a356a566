#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "engine/machine/Id128.h"
#include "engine/sound/Speaker.h"

namespace kelpo {

// What is heard when the game asks for an event.
struct SoundEvent {
  struct Part {
    float From = 0;                                    // it's chosen when the parameter is this or more
    std::vector<std::shared_ptr<const Sample>> Takes;  // one after the other is heard; none: silence
    bool IsLooping = false;
  };

  Id128 Id;
  std::string Path;
  std::string Bus;
  float Volume = 1;
  float FadeOut = 0;       // seconds
  bool IsInSpace = false;  // or flat, the same from everywhere
  float Near = 0;          // up to here it's as loud as it can be
  float Far = 0;           // from here on it can't be heard
  int AtOnce = 3;          // of those that don't loop; one more is heard only if it's louder
  bool WaitsForCue = false;
  std::string Parameter;
  std::vector<Part> Parts;  // by rising From

  const Part& PartFor(float parameter) const;
};

// Reads a bank: a zip archive with WAV or OGG files and their "bank.json":
//
//     {
//       "event:/Weapons/Zapper": {
//         "id": "{5d0e0a9f-6c1b-4a53-9a57-0c4c2c0a8b11}",    without it: made from the path
//         "bus": "bus:/SFX",
//         "volume": 0.8,
//         "fadeOut": 0.3,                                     seconds, when it's stopped gently
//         "space": [2, 12],                                   near and far; without it: flat
//         "atOnce": 1,                                        how many of it are heard; without it: 3
//         "parameter": "WeaponState",                         starts as 0
//         "isMusic": true,                                    unpacked as it plays, one at a time
//         "waitsForCue": true,
//         "parts": [{}, {"from": 2, "file": "aim.wav"}, {"from": 4, "file": "zap.ogg", "loop": true}]
//       }
//     }
//
// One with a single part and no parameter just plays it. With a parameter, the last part counts that it
// reaches; a part without a file is silent. An event that waits for its cue is silent at first; each cue
// plays the part that counts then. What is heard often has several takes: "file": ["a.ogg", "b.ogg"].
std::vector<std::shared_ptr<const SoundEvent>> ReadBank(std::vector<std::byte> file, const std::string& name);

}  // namespace kelpo
