#pragma once

#include <vector>

namespace kelpo {

// A value over time, given at some moments with its slopes there; smooth between them and level
// outside.
class KeyedCurve {
 public:
  struct Key {
    float Time = 0, Value = 0;
    float In = 0, Out = 0;  // the slopes towards and from it

    void Members(auto&& member) {
      member("Time", Time), member("Value", Value), member("In", In), member("Out", Out);
    }
    friend bool operator==(const Key&, const Key&) = default;
  };

  KeyedCurve() = default;
  explicit KeyedCurve(const std::vector<Key>& keys) {
    for (const Key& key : keys) Add(key);
  }

  void Add(const Key& key);  // behind those of the same time
  const std::vector<Key>& Keys() const { return _keys; }

  float At(float time) const;  // 0 without keys

 private:
  std::vector<Key> _keys;  // by time
};

}  // namespace kelpo
