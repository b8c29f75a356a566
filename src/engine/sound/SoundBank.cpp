#include "engine/sound/SoundBank.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "machine/ReadJson.h"
#include "machine/Zip.h"

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;

class EventReader {
 public:
  explicit EventReader(const ZipReader& zip) : _zip(zip) {}

  std::shared_ptr<const SoundEvent> Read(const std::string& path, const Json& json) {
    const auto event = std::make_shared<SoundEvent>();
    event->Path = path;
    const auto id = json.contains("id") ? Id128::Parse(json.at("id").get<std::string>()) : Id128::Of(path);
    if (!id) throw std::runtime_error("the id isn't valid");
    event->Id = *id;
    event->Bus = json.value("bus", "bus:/");
    event->Volume = json.value("volume", 1.0f);
    event->FadeOut = json.value("fadeOut", 0.0f);
    if (json.contains("space")) {
      event->IsInSpace = true;
      event->Near = json.at("space").at(0);
      event->Far = json.at("space").at(1);
      if (!(0 <= event->Near && event->Near < event->Far))
        throw std::runtime_error("the far distance must be greater than the near one");
    }
    event->MaxAtOnce = json.value("atOnce", event->MaxAtOnce);
    event->WaitsForCue = json.value("waitsForCue", false);
    event->Parameter = json.value("parameter", "");
    _isMusic = json.value("isMusic", false);
    for (const Json& part : json.at("parts")) {
      const float from = part.value("from", 0.0f);
      if (!event->Parts.empty() && !(from > event->Parts.back().From))
        throw std::runtime_error("the parts must be sorted by \"from\"");
      event->Parts.push_back({from, TakesOf(part), part.value("loop", false)});
    }
    if (event->Parts.empty()) throw std::runtime_error("it has no parts");
    return event;
  }

 private:
  std::vector<std::shared_ptr<const Sample>> TakesOf(const Json& part) {
    std::vector<std::shared_ptr<const Sample>> takes;
    const Json files = part.value("file", Json::array());
    for (const Json& file : files.is_array() ? files : Json::array({files})) takes.push_back(SampleOf(file));
    return takes;
  }

  std::shared_ptr<const Sample> SampleOf(const std::string& file) {
    auto& sample = _samples[file];
    if (sample == nullptr)
      sample = _isMusic ? Speaker::OpenMusic(_zip.Read(file), file) : Speaker::Decode(_zip.Read(file), file);
    return sample;
  }

  const ZipReader& _zip;
  bool _isMusic = false;
  std::map<std::string, std::shared_ptr<const Sample>> _samples;
};

}  // namespace

const SoundEvent::Part& SoundEvent::PartFor(float parameter) const {
  const auto next = std::upper_bound(Parts.begin(), Parts.end(), parameter,
                                     [](float value, const Part& part) { return value < part.From; });
  return next == Parts.begin() ? Parts.front() : next[-1];
}

std::vector<std::shared_ptr<const SoundEvent>> ReadBank(std::vector<std::byte> file,
                                                        const std::string& name) {
  const ZipReader zip(std::move(file), name);
  std::string place = "bank.json";
  try {
    const std::vector<std::byte> bytes = zip.Read("bank.json");
    const Json json = ReadJson({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    EventReader reader(zip);
    std::vector<std::shared_ptr<const SoundEvent>> events;
    for (const auto& [path, event] : json.items()) events.push_back(reader.Read(place = path, event));
    return events;
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("The sound bank \"{}\", {}: {}.", name, place, error.what()));
  }
}

}  // namespace kelpo
