#pragma once

#include <mutex>
#include <string>
#include <vector>

namespace kelpo {

// The sizes of the last packets. Thread-safe. Average, minimum and maximum throw if there was no packet yet.
class NetStatistics {
 public:
  NetStatistics(int maxNumberOfSamples, std::string name);

  void Add(int packetSize);

  bool IsEmpty() const { return NumberOfSamples() == 0; }
  int NumberOfSamples() const;
  int AverageSize() const;
  int MinSize() const;
  int MaxSize() const;

  // "Net stat Incoming Avg: 30b; Min: 20b; Max: 40b"
  std::string ToString() const;

 private:
  struct Summary {
    int average, min, max;
  };
  Summary Summarize() const;

  const int _maxNumberOfSamples;
  const std::string _name;
  mutable std::mutex _lock;
  std::vector<int> _sizes;
  int _nextIndex = 0;
};

}  // namespace kelpo
