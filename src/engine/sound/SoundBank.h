#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/Speaker.h"
#include "machine/Id128.h"

namespace kelpo {

// A sound that the game can play by its path or id.
struct SoundEvent {
  struct Part {
    float From = 0;                                    // chosen when the parameter is this or more
    std::vector<std::shared_ptr<const Sample>> Takes;  // played in turn; empty: silence
    bool IsLooping = false;
  };

  Id128 Id;
  std::string Path;
  std::string Bus;
  float Volume = 1;
  float FadeOut = 0;       // seconds
  bool IsInSpace = false;  // false: flat, equally loud everywhere
  float Near = 0;          // full volume up to this distance
  float Far = 0;           // silent from this distance on
  int MaxAtOnce = 3;       // limit for non-looping sounds; one more is heard only if it's louder
  bool WaitsForCue = false;
  std::string Parameter;
  std::vector<Part> Parts;  // sorted by From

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
//         "space": [2, 12],                                   near and far; without it: heard everywhere
//         "atOnce": 1,                                        how many of it are heard; without it: 3
//         "parameter": "WeaponState",                         starts as 0
//         "isMusic": true,                                    decoded as it plays, one at a time
//         "waitsForCue": true,
//         "parts": [{}, {"from": 2, "file": "aim.wav"}, {"from": 4, "file": "zap.ogg", "loop": true}]
//       }
//     }
//
// An event with a single part and no parameter just plays this part. With a parameter, the last part is
// chosen whose "from" it reaches; a part without a file is silent. An event that waits for its cue is silent
// at first; each cue plays the part that is chosen then. Sounds that are heard often have several takes:
// "file": ["a.ogg", "b.ogg"].
std::vector<std::shared_ptr<const SoundEvent>> ReadBank(std::vector<std::byte> file, const std::string& name);

}  // namespace kelpo
