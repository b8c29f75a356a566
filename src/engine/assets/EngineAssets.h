#pragma once

#include "engine/assets/AssetTypes.h"

namespace kelpo {

// The engine's own asset types:
//
//     .png .jpg                      Texture
//     .atlas.json                    SpriteAtlas, on the texture of the same name
//     .skeleton.json .skeleton.cbor  SkeletonData, with the pictures and the scale of the atlas of that name
//     .template.json                 ObjectTemplate
//     .ttf .otf                      Font
//     .txt .json .bank               TextAsset
//     .group                         TextGroupAsset: a folder; each file is a text, named without ending
//
// A Sprite is found by the name of its atlas, a slash and its own name. The name of a texture gives a sprite
// of the whole texture.
AssetTypes EngineAssetTypes();

}  // namespace kelpo
