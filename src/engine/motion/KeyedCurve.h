#pragma once

#include <vector>

namespace kelpo {

// A value over time, given by keys with slopes (a cubic Hermite spline). It's constant before the first key
// and after the last one.
class KeyedCurve {
 public:
  struct Key {
    float Time = 0, Value = 0;
    float In = 0, Out = 0;  // the slopes before and after the key

    void Members(auto&& member) {
      member("Time", Time), member("Value", Value), member("In", In), member("Out", Out);
    }
    friend bool operator==(const Key&, const Key&) = default;
  };

  KeyedCurve() = default;
  explicit KeyedCurve(const std::vector<Key>& keys) {
    for (const Key& key : keys) Add(key);
  }

  void Add(const Key& key);  // after existing keys of the same time
  const std::vector<Key>& Keys() const { return _keys; }

  float At(float time) const;  // 0 without keys

 private:
  std::vector<Key> _keys;  // sorted by time
};

}  // namespace kelpo
