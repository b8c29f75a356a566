#pragma once

#include <cstddef>
#include <functional>
#include <vector>

namespace kelpo {

// Combines the progress of several parts into one, weighted by the parts' sizes.
class MergedProgress {
 public:
  explicit MergedProgress(std::function<void(float)> onProgressChanged)
      : _onProgressChanged(std::move(onProgressChanged)) {}

  // Returns the number of the part. A new part lowers the combined progress a little.
  std::size_t AddPart(float weight) {
    _parts.push_back({weight, 0});
    _totalWeight += weight;
    Recompute();
    return _parts.size() - 1;
  }

  void SetProgress(std::size_t part, float progress) {
    _parts[part].Progress = progress;
    Recompute();
  }

  float Progress() const { return _progress; }

 private:
  struct Part {
    float Weight;
    float Progress;
  };

  void Recompute() {
    if (_totalWeight <= 0) return;
    float combined = 0;
    for (const Part& part : _parts) combined += part.Progress * (part.Weight / _totalWeight);
    if (combined == _progress) return;
    _progress = combined;
    _onProgressChanged(combined);
  }

  std::function<void(float)> _onProgressChanged;
  std::vector<Part> _parts;
  float _totalWeight = 0;
  float _progress = 0;
};

}  // namespace kelpo
