#include "simulation/WorldHistory.h"

#include <fmt/format.h>

#include "entities/ValueText.h"
#include "match/TimersService.h"
#include "scenarios/bots/BotEntity.h"

namespace kelpo {
namespace {

constexpr std::size_t MaxMoments = 40;
constexpr TimeSpan Interval = 3s;

// Bots, with all that belongs to them, exist only on the server.
bool IsSent(const Node& node) {
  for (const Node* it = &node; it != nullptr; it = it->Owner) {
    if (dynamic_cast<const BotEntity*>(it->Entity) != nullptr) return false;
  }
  return node.NetPlayer->Id.Id == 0 && node.Metatype->Id != 0;
}

// The text of a value as the other side reads it.
std::string TextAsRead(const Value& value) {
  constexpr float Largest = 21474834;
  if (const float* number = value.If<float>())
    return TextOf(PackWriter::AsRead(std::min(*number, Largest)) + 0.0f);
  if (const Vector2* vector = value.If<Vector2>()) return TextOf(PackWriter::AsRead(*vector) + Vector2());
  return TextOf(value);
}

// Whether the client computes this property itself, for its own player.
bool IsPredicted(const Node& node, const PropertyJoint& joint) {
  if (joint.Name == "CurrentWeapon") return true;  // views show the first weapon when another is empty
  const NetId self = node.Domain->CurrentNetPlayer->Id;
  const INetController* const controls = node.Metatype->AsNetController(*node.Entity);
  if (controls != nullptr && controls->ControllerId() == self) return true;
  const bool isPart = node.Metatype->IsSubEntity() && node.Owner != nullptr;
  const Node& holder = isPart ? *node.Owner : node;
  const IPredicted* const predicted = holder.Metatype->AsPredicted(*holder.Entity);
  if (predicted == nullptr) return false;
  const std::string_view property =
      isPart ? std::string_view(node.Name == nullptr ? "" : node.Name) : joint.Name;
  return property == "Ammo" || predicted->IsPredictedHere(property);
}

}  // namespace

void WorldHistory::Remember(const World& server) {
  const auto* const timers = server.Domain.Get<TimersService>();
  const TimeSpan now = timers == nullptr ? TimeSpan() : timers->GameNow();
  if (now == 0s || now % Interval != 0s || _moments.contains(now)) return;
  _moments[now] = CopyOf(server);
  if (_moments.size() > MaxMoments) _moments.erase(_moments.begin());
}

std::string WorldHistory::DifferenceOf(const World& client) {
  const auto* const timers = client.Domain.Get<TimersService>();
  if (timers == nullptr) return "";
  const TimeSpan now = timers->GameNow;
  const TimeSpan last = std::exchange(_lastTimes[&client], now);
  // The state with which a client begins already contains some of the next tick. A client that begins later
  // can have the address of an earlier one.
  if (now != last + client.LoopProvider.FrameDuration) return "";
  const auto moment = _moments.find(now);
  if (moment == _moments.end()) return "";
  const Copies copies = CopyOf(client);
  for (const auto& [id, copy] : copies) {
    if (!moment->second.contains(id))
      return fmt::format("{} {} exists only there", copy.Type->ReadableName, id);
  }
  for (const auto& [id, original] : moment->second) {
    const auto copy = copies.find(id);
    if (copy == copies.end()) return fmt::format("{} {} is missing there", original.Type->ReadableName, id);
    if (copy->second.State == original.State) continue;
    const Node& node = *client.Domain.GetById(id, *client.Domain.GetNetPlayer(0)).Node;
    bool isExplained = false;
    for (const PropertyJoint& joint : original.Type->Joints()) {
      const std::string& here = original.Values[joint.Index];
      const std::string& there = copy->second.Values[joint.Index];
      if (here == there) continue;
      isExplained = IsPredicted(node, joint);
      if (!isExplained)
        return fmt::format("{}.{} of {} is {} there, and {} on the server", original.Type->ReadableName,
                           joint.Name, id, there, here);
    }
    if (original.Values.empty())
      return fmt::format("{} {} has other items there", original.Type->ReadableName, id);
  }
  return "";
}

WorldHistory::Copies WorldHistory::CopyOf(const World& world) {
  Copies copies;
  for (const Node* node : world.Domain.Nodes()) {
    if (!IsSent(*node)) continue;
    Copy copy{node->Metatype, {}, {}};
    _writer.Pack.Clear();
    _writer.WriteState(node->Entity);
    copy.State = {_writer.Pack.Bytes().begin(), _writer.Pack.Bytes().end()};
    for (const PropertyJoint& joint : node->Metatype->Joints())
      copy.Values.push_back(Has(joint.Flags, Replicated) ? TextAsRead(joint.Read(*node->Entity)) : "");
    copies.emplace(node->Id, std::move(copy));
  }
  return copies;
}

}  // namespace kelpo
