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
//       "mix": 0.15,                                 every animation takes over the last one so slowly,
//       "mixes": [["walk", "bang", 0]],              except from this one to that one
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
// A length is in pixels, y upwards; the scale makes units of them. A bone stands behind its parent. A
// sprite is placed by its pivot. The points of a mesh are x, y beside the bone and u, v in parts of the
// sprite, from its upper left corner. A key begins with its time; its numbers change the bone as it was
// set up: angle and place are added, the scale multiplies. It leads to the next key evenly, or as its
// last word says: "smooth" or "step". Only "name" is ever needed.
//
// The file adds to the data: bones, slots and animations that are there already stay as they are, and
// attachments join the skin of their name. Its slots are drawn above those in the drawing order; with
// that emptied before, its own order holds. If anything is wrong, the error names the file and the
// place, and the data stays as it was. Without atlases nothing is drawn, but everything moves.
void ReadSkeleton(std::string_view file, const std::string& name,
                  const std::vector<std::shared_ptr<const SpriteAtlas>>& atlases, float scale,
                  SkeletonData& data);

}  // namespace kelpo
