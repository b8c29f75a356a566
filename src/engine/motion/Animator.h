#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/KeyedCurve.h"
#include "engine/stage/Component.h"

namespace kelpo {

// One value that a clip changes: "Transform.LocalScale.x" of the object "Card/Front", or the alpha of a
// colour, "Picture.Color.a". The object's path begins at the object with the Animator.
struct AnimationTrack {
  std::string Object = ".";
  std::string Field;
  std::vector<KeyedCurve::Key> Keys;

  void Members(auto&& member) { member("Object", Object), member("Field", Field), member("Keys", Keys); }
};

struct AnimationClip {
  std::string Name;
  float Seconds = 1;
  bool IsLooped = false;
  std::vector<AnimationTrack> Tracks;
  std::string AtEnd;  // the operation to call at the end, such as "Relay.End", on the Animator's object
  std::string When;   // the parameter: the clip plays while it has the value `Is`
  float Is = 1;

  void Members(auto&& member) {
    member("Name", Name), member("Seconds", Seconds), member("IsLooped", IsLooped), member("Tracks", Tracks);
    member("AtEnd", AtEnd), member("When", When), member("Is", Is);
  }
};

// Plays clips on its object and the objects below. A trigger plays the clip of the same name. Otherwise, the
// first clip plays whose parameter has its value, or that is looped and has no parameter. When a clip ends,
// the values stay as they are.
class Animator final : public Component {
 public:
  Field<std::vector<AnimationClip>> Clips{this, "Clips"};

  void SetTrigger(const std::string& name) { _trigger = name; }
  void ResetTrigger(const std::string& name);  // if its clip hasn't started yet
  void Set(const std::string& parameter, float value) { _parameters[parameter] = value; }  // a bool is 0 or 1
  float Get(const std::string& parameter) const;

  std::string_view Playing() const;  // the name of the clip; empty when none is

 private:
  // A field that the current clip changes.
  struct Target {
    Handle<Component> Owner;
    AnyField* Field;
    char Part;  // 'x' to 'z' or 'r' to 'a'; 0 for a single number
    KeyedCurve Curve;
  };

  void OnAnimate() override;
  void Choose();
  void Play(int clip);
  Target Find(const AnimationTrack& track);

  std::string _trigger;
  std::map<std::string, float, std::less<>> _parameters;
  int _playing = -1;
  bool _isTriggered = false;
  bool _hasEnded = false;
  float _time = 0;
  std::vector<Target> _targets;
};

}  // namespace kelpo
