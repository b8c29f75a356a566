#include "engine/skeleton/SkeletonReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <initializer_list>
#include <limits>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/picture/Affine.h"
#include "machine/ReadJson.h"

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;

// Runs `work` for a part of the file; an exception then names this part.
template <typename Work>
void WithContext(const char* kind, const std::string& name, Work work) {
  try {
    work();
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("{} \"{}\": {}", kind, name, error.what()));
  }
}

template <typename Work>
void ForEach(const Json& parent, const char* key, const char* kind, Work work) {
  const auto found = parent.find(key);
  if (found == parent.end()) return;
  if (!found->is_object()) throw std::runtime_error(fmt::format("\"{}\" isn't an object", key));
  for (const auto& [name, json] : found->items()) WithContext(kind, name, [&] { work(name, json); });
}

Vector2 VectorOf(const Json& parent, const char* key, Vector2 otherwise) {
  const auto found = parent.find(key);
  return found == parent.end() ? otherwise : Vector2{found->at(0).get<float>(), found->at(1).get<float>()};
}

SkeletonClip::Interpolation InterpolationOf(const Json& word) {
  const auto name = word.get<std::string>();
  if (name == "smooth") return SkeletonClip::Interpolation::Smooth;
  if (name == "step") return SkeletonClip::Interpolation::Step;
  throw std::runtime_error(fmt::format("unknown interpolation \"{}\"", name));
}

// Reads a key's time. Keys must be in the order of their times.
float TimeOf(const Json& key, float last) {
  const float time = key.at(0).get<float>();
  if (time < 0 || time <= last) throw std::runtime_error(fmt::format("the key at {} is out of order", time));
  return time;
}
constexpr float BeforeFirstKey = -1;

class Reader {
 public:
  Reader(const std::vector<std::shared_ptr<const SpriteAtlas>>& atlases, float scale, SkeletonData& data)
      : _atlases(atlases), _scale(scale), _data(data) {}

  void Read(const Json& file) {
    if (!file.is_object()) throw std::runtime_error("it isn't an object");
    if (_data.Name.empty()) _data.Name = file.value("name", "");
    _data.DefaultMix = file.value("mix", _data.DefaultMix);
    for (const Json& mix : file.value("mixes", Json::array())) {
      _data.Mixes[{mix.at(0).get<std::string>(), mix.at(1).get<std::string>()}] = mix.at(2).get<float>();
    }
    for (const Json& bone : file.value("bones", Json::array())) {
      const auto name = bone.at("name").get<std::string>();
      if (_data.FindBone(name) < 0) WithContext("bone", name, [&] { ReadBone(name, bone); });
    }
    for (const Json& slot : file.value("slots", Json::array())) {
      const auto name = slot.at("name").get<std::string>();
      WithContext("slot", name, [&] { ReadSlot(name, slot); });
    }
    ForEach(file, "skins", "skin",
            [this](const std::string& name, const Json& skin) { ReadSkin(name, skin); });
    ForEach(file, "animations", "animation", [this](const std::string& name, const Json& json) {
      if (_data.FindClip(name) == nullptr) ReadClip(name, json);
    });
  }

 private:
  void ReadBone(const std::string& name, const Json& json) {
    BoneData bone;
    bone.Name = name;
    if (json.contains("parent")) bone.Parent = BoneOf(json.at("parent"));
    bone.Angle = json.value("angle", 0.0f);
    bone.At = VectorOf(json, "at", {}) * _scale;
    bone.Scale = VectorOf(json, "scale", {1, 1});
    _data.Bones.push_back(std::move(bone));
  }

  void ReadSlot(const std::string& name, const Json& json) {
    int index = _data.FindSlot(name);
    if (index < 0) {
      SlotData slot{name, BoneOf(json.at("bone")), json.value("attachment", ""), Color::White};
      if (json.contains("color")) {
        const Json& color = json.at("color");
        slot.Tint = {color.at(0).get<float>(), color.at(1).get<float>(), color.at(2).get<float>(),
                     color.at(3).get<float>()};
      }
      index = static_cast<int>(_data.Slots.size());
      _data.Slots.push_back(std::move(slot));
    }
    if (std::find(_data.DrawOrder.begin(), _data.DrawOrder.end(), index) == _data.DrawOrder.end()) {
      _data.DrawOrder.push_back(index);
    }
  }

  void ReadSkin(const std::string& name, const Json& json) {
    const auto known = std::find_if(_data.Skins.begin(), _data.Skins.end(),
                                    [&](const auto& skin) { return skin->Name() == name; });
    const auto skin =
        known == _data.Skins.end() ? std::make_shared<Skin>(name) : std::make_shared<Skin>(**known);
    for (const auto& [slotName, attachments] : json.items()) {
      const int slot = SlotOf(slotName);
      for (const auto& [attachmentName, attachment] : attachments.items()) {
        WithContext("attachment", attachmentName, [&, &key = attachmentName, &value = attachment] {
          skin->Set(slot, key, ReadAttachment(key, value));
        });
      }
    }
    if (known == _data.Skins.end()) {
      _data.Skins.push_back(skin);
    } else {
      *known = skin;
    }
  }

  std::shared_ptr<const Attachment> ReadAttachment(const std::string& name, const Json& json) const {
    const auto attachment = std::make_shared<Attachment>();
    attachment->Name = name;
    if (_atlases.empty()) return attachment;

    const Sprite& sprite = SpriteOf(json.value("sprite", name));
    attachment->Texture = sprite.Texture;

    const Vector2 size{static_cast<float>(sprite.Width), static_cast<float>(sprite.Height)};
    const auto add = [&](Vector2 at, float u, float v) {
      attachment->Points.push_back(
          {at * _scale,
           (static_cast<float>(sprite.X) + u * size.x) / static_cast<float>(sprite.Texture->Width()),
           (static_cast<float>(sprite.Y) + v * size.y) / static_cast<float>(sprite.Texture->Height())});
    };
    if (json.contains("points")) {
      for (const Json& point : json.at("points")) {
        add({point.at(0).get<float>(), point.at(1).get<float>()}, point.at(2).get<float>(),
            point.at(3).get<float>());
      }
      attachment->Triangles = TrianglesOf(json.at("triangles"), attachment->Points.size());
      return attachment;
    }

    const Vector2 scale = VectorOf(json, "scale", {1, 1});
    const Vector2 across = Vector2::Rotate({scale.x, 0}, json.value("angle", 0.0f));
    const Vector2 up = Vector2::Rotate({0, scale.y}, json.value("angle", 0.0f));
    const Affine place{across, up, VectorOf(json, "at", {})};
    const Vector2 low = -sprite.Pivot;
    const Vector2 high = size - sprite.Pivot;
    add(place(low), 0, 1);
    add(place({high.x, low.y}), 1, 1);
    add(place(high), 1, 0);
    add(place({low.x, high.y}), 0, 0);
    attachment->Triangles = {0, 1, 2, 0, 2, 3};
    return attachment;
  }

  static std::vector<std::uint16_t> TrianglesOf(const Json& json, std::size_t pointCount) {
    const auto points = json.get<std::vector<int>>();
    const bool fits = pointCount <= std::numeric_limits<std::uint16_t>::max() && points.size() % 3 == 0 &&
                      std::ranges::all_of(
                          points, [&](int point) { return point >= 0 && std::cmp_less(point, pointCount); });
    if (!fits) throw std::runtime_error("its triangles don't fit its points");
    return {points.begin(), points.end()};
  }

  void ReadClip(const std::string& name, const Json& json) {
    SkeletonClip clip;
    clip.Name = name;
    ForEach(json, "bones", "bone", [&](const std::string& boneName, const Json& curves) {
      const int target = BoneOf(boneName);
      const BoneData& bone = _data.Bones[static_cast<std::size_t>(target)];
      ReadCurves(clip, curves, "angle", PoseNumber::Angle, target, {{bone.Angle, 1}});
      ReadCurves(clip, curves, "at", PoseNumber::X, target, {{bone.At.x, _scale}, {bone.At.y, _scale}});
      ReadCurves(clip, curves, "scale", PoseNumber::ScaleX, target, {{0, bone.Scale.x}, {0, bone.Scale.y}});
    });
    ForEach(json, "slots", "slot", [&](const std::string& slotName, const Json& curves) {
      const int target = SlotOf(slotName);
      ReadCurves(clip, curves, "color", PoseNumber::Red, target, {{0, 1}, {0, 1}, {0, 1}, {0, 1}});
      if (curves.contains("attachment")) ReadAttachmentKeys(clip, target, curves.at("attachment"));
    });
    float last = BeforeFirstKey;
    for (const Json& key : json.value("order", Json::array())) {
      SkeletonClip::OrderKey order{last = TimeOf(key, last), {}};
      for (std::size_t i = 1; i < key.size(); ++i) {
        order.Changes.push_back({SlotOf(key[i].at(0)), SlotOf(key[i].at(1))});
      }
      clip.Orders.push_back(std::move(order));
      clip.Duration = std::max(clip.Duration, last);
    }
    clip.Duration = json.value("duration", clip.Duration);
    if (clip.Duration < 0) throw std::runtime_error("its duration is below 0");
    _data.Clips.push_back(std::make_shared<const SkeletonClip>(std::move(clip)));
  }

  // Converts a number of the file to one of the pose: Start + Factor * number.
  struct Conversion {
    float Start, Factor;
  };

  static void ReadCurves(SkeletonClip& clip, const Json& curves, const char* kind, PoseNumber first,
                         int target, std::initializer_list<Conversion> conversions) {
    const auto keys = curves.find(kind);
    if (keys == curves.end() || keys->empty()) return;
    std::size_t index = 0;
    for (const Conversion& conversion : conversions) {
      const auto number = static_cast<PoseNumber>(static_cast<std::size_t>(first) + index++);
      const auto begin = static_cast<int>(clip.Keys.size());
      float last = BeforeFirstKey;
      for (const Json& key : *keys) {
        const auto interpolation = key.size() > conversions.size() + 1 ? InterpolationOf(key.back())
                                                                       : SkeletonClip::Interpolation::Linear;
        clip.Keys.push_back({last = TimeOf(key, last),
                             conversion.Start + conversion.Factor * key.at(index).get<float>(),
                             interpolation});
      }
      clip.Curves.push_back({number, target, begin, static_cast<int>(clip.Keys.size())});
      clip.Duration = std::max(clip.Duration, last);
    }
  }

  static void ReadAttachmentKeys(SkeletonClip& clip, int slot, const Json& json) {
    SkeletonClip::AttachmentCurve curve{slot, {}};
    float last = BeforeFirstKey;
    for (const Json& key : json) {
      last = TimeOf(key, last);
      curve.Keys.push_back({last, key.at(1).is_null() ? "" : key.at(1).get<std::string>()});
    }
    clip.Duration = std::max(clip.Duration, last);
    clip.Attachments.push_back(std::move(curve));
  }

  static int CheckFound(int index, const char* kind, const std::string& name) {
    if (index < 0) throw std::runtime_error(fmt::format("there is no {} \"{}\"", kind, name));
    return index;
  }
  int BoneOf(const std::string& name) const { return CheckFound(_data.FindBone(name), "bone", name); }
  int SlotOf(const std::string& name) const { return CheckFound(_data.FindSlot(name), "slot", name); }

  // The last atlas with this sprite counts: a part of a hero comes with its own atlas.
  const Sprite& SpriteOf(const std::string& name) const {
    for (auto atlas = _atlases.rbegin(); atlas != _atlases.rend(); ++atlas) {
      if (const auto sprite = (*atlas)->Find(name)) return *sprite;
    }
    throw std::runtime_error(fmt::format("there is no sprite \"{}\"", name));
  }

  const std::vector<std::shared_ptr<const SpriteAtlas>>& _atlases;
  float _scale;
  SkeletonData& _data;
};

}  // namespace

void ReadSkeleton(std::string_view file, const std::string& name,
                  const std::vector<std::shared_ptr<const SpriteAtlas>>& atlases, float scale,
                  SkeletonData& data) {
  try {
    SkeletonData draft = data;
    Reader(atlases, scale, draft).Read(ReadJson(file));
    data = std::move(draft);
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("The skeleton \"{}\" can't be read: {}.", name, error.what()));
  }
}

}  // namespace kelpo
