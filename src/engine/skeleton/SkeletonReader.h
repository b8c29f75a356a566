#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/picture/SpriteAtlas.h"
#include "engine/skeleton/SkeletonData.h"

namespace kelpo {

// Reads a skeleton file: JSON, or the same data as CBOR.
//
//     {
//       "name": "walker",
//       "mix": 0.15,                                 seconds of cross-fade between two animations,
//       "mixes": [["walk", "bang", 0]],              except from "walk" to "bang"
//       "bones": [
//         {"name": "root"},
//         {"name": "arm", "parent": "root", "at": [0, 40], "angle": 10, "scale": [1, 1]}
//       ],
//       "slots": [                                   in their drawing order, the lowest first
//         {"name": "hand", "bone": "arm", "attachment": "fist", "color": [1, 1, 1, 1]}
//       ],
//       "skins": {
//         "default": {
//           "hand": {
//             "fist": {"sprite": "hero/fist", "at": [10, 0], "angle": 0, "scale": [1, 1]},
//             "flag": {"sprite": "flag", "points": [[0, 0, 0, 1], ...], "triangles": [0, 1, 2, ...]}
//           }
//         }
//       },
//       "animations": {
//         "walk": {
//           "duration": 0.8,                         without it: until the last key
//           "bones": {
//             "arm": {"angle": [[0, 0, "smooth"], [0.4, 15]], "at": [[0, 0, 0]], "scale": [[0, 1, 1]]}
//           },
//           "slots": {"hand": {"color": [[0, 1, 1, 1, 1]], "attachment": [[0, "fist"], [0.4, null]]}},
//           "order": [[0.2, ["hand", "hat"]], [0.6]]   from 0.2 to 0.6 the hand is drawn right above the hat
//         }
//       }
//     }
//
// Lengths are in pixels, y upwards, and are multiplied by `scale`. A bone comes after its parent. A sprite is
// placed by its pivot. The points of a mesh are x, y relative to the bone and u, v in fractions of the
// sprite, from its upper left corner. A key begins with its time. Its numbers are relative to the setup pose:
// angles and places are added, scales multiplied; only colours are absolute. Interpolation to the next key is
// linear, unless the key ends with "smooth" or "step". A slot needs its "bone", a mesh its "triangles", bones
// and slots their "name"; all else is optional.
//
// The file is added to `data`: existing bones, slots and animations stay as they are, and attachments join
// the skin of the same name. Slots that aren't in the drawing order yet are drawn above the others; clear
// DrawOrder first to get the file's own order. An exception names the file and the place in it, and leaves
// `data` unchanged. Without atlases the skeleton moves, but nothing is drawn.
void ReadSkeleton(std::string_view file, const std::string& name,
                  const std::vector<std::shared_ptr<const SpriteAtlas>>& atlases, float scale,
                  SkeletonData& data);

}  // namespace kelpo
