#include "engine/motion/Animator.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "foundation/Color.h"
#include "foundation/Vector2.h"
#include "foundation/Vector3.h"

namespace kelpo {

namespace {

std::pair<std::string, std::string> SplitAtPoint(const std::string& name) {
  const std::size_t point = name.find('.');
  return {name.substr(0, point), point == std::string::npos ? "" : name.substr(point + 1)};
}

Component* FindComponent(const SceneObject* object, const std::string& type) {
  if (object == nullptr) return nullptr;
  for (const auto& component : object->Components()) {
    if (component->Type().Name() == type) return component.get();
  }
  return nullptr;
}

// The part of a value that a letter names; null when it has none of that name.
float* PartOf(Vector2& value, char part) { return part == 'x' ? &value.x : part == 'y' ? &value.y : nullptr; }
float* PartOf(Vector3& value, char part) {
  return part == 'x' ? &value.x : part == 'y' ? &value.y : part == 'z' ? &value.z : nullptr;
}
float* PartOf(Color& value, char part) {
  return part == 'r'   ? &value.r
         : part == 'g' ? &value.g
         : part == 'b' ? &value.b
         : part == 'a' ? &value.a
                       : nullptr;
}

template <typename T>
bool SetPart(AnyField& field, char part, float number) {
  if (field.Type() != typeid(T)) return false;
  T value = field.GetValue().As<T>();
  float* target = PartOf(value, part);
  if (target == nullptr) return false;
  *target = number;
  field.SetValue(value);
  return true;
}

bool SetNumber(AnyField& field, char part, float number) {
  if (part != 0)
    return SetPart<Vector2>(field, part, number) || SetPart<Vector3>(field, part, number) ||
           SetPart<Color>(field, part, number);
  if (field.Type() == typeid(float)) return field.SetValue(number), true;
  if (field.Type() == typeid(bool)) return field.SetValue(number > 0.5f), true;
  if (field.Type() == typeid(int)) return field.SetValue(static_cast<int>(std::lround(number))), true;
  return false;
}

}  // namespace

void Animator::ResetTrigger(const std::string& name) {
  if (_trigger == name) _trigger.clear();
}

float Animator::Get(const std::string& parameter) const {
  const auto found = _parameters.find(parameter);
  return found == _parameters.end() ? 0 : found->second;
}

std::string_view Animator::Playing() const {
  return _playing < 0 ? "" : std::string_view(Clips->at(_playing).Name);
}

// A clip that was started by a trigger plays to its end, unless there is another trigger.
void Animator::Choose() {
  const auto find = [this](auto fits) {
    const auto clip = std::find_if(Clips->begin(), Clips->end(), fits);
    return clip == Clips->end() ? -1 : static_cast<int>(clip - Clips->begin());
  };
  const std::string trigger = std::exchange(_trigger, {});
  const int triggered = trigger.empty() ? -1 : find([&](const auto& clip) { return clip.Name == trigger; });
  if (triggered >= 0) {
    Play(triggered);
    _isTriggered = true;
  } else if (!_isTriggered) {
    const int wanted = find(
        [this](const auto& clip) { return clip.When.empty() ? clip.IsLooped : Get(clip.When) == clip.Is; });
    if (wanted != _playing) Play(wanted);
  }
}

void Animator::Play(int clip) {
  _playing = clip;
  _time = 0;
  _hasEnded = false;
  _targets.clear();
  if (clip < 0) return;
  for (const AnimationTrack& track : Clips->at(clip).Tracks) _targets.push_back(Find(track));
}

Animator::Target Animator::Find(const AnimationTrack& track) {
  const auto [type, name] = SplitAtPoint(track.Field);
  const auto [field, part] = SplitAtPoint(name);
  Component* component = FindComponent(Owner().Find(track.Object), type);
  AnyField* found = component == nullptr ? nullptr : component->FindField(field);
  if (found == nullptr)
    throw std::runtime_error("A clip uses " + track.Field + " of " + track.Object + ", which doesn't exist.");
  return {component, found, part.empty() ? '\0' : part[0], KeyedCurve(track.Keys)};
}

void Animator::OnAnimate() {
  Choose();
  if (_playing < 0 || _hasEnded) return;
  const AnimationClip& clip = Clips->at(_playing);
  _time += Time().Delta;
  _hasEnded = !clip.IsLooped && _time >= clip.Seconds;
  const float time = _hasEnded ? clip.Seconds : clip.IsLooped ? std::fmod(_time, clip.Seconds) : _time;
  for (const Target& target : _targets) {
    if (target.Owner && !SetNumber(*target.Field, target.Part, target.Curve.At(time))) {
      throw std::runtime_error("A clip uses a field of " + target.Owner->Type().Name() +
                               " that isn't a number.");
    }
  }
  if (!_hasEnded) return;
  if (std::exchange(_isTriggered, false)) _playing = -1;
  const auto [type, name] = SplitAtPoint(clip.AtEnd);
  Component* component = FindComponent(&Owner(), type);
  Operation* operation = component == nullptr ? nullptr : component->FindOperation(name);
  if (operation != nullptr) (*operation)();
}

}  // namespace kelpo
