#include "physics/HistoryBuffer.h"

#include <algorithm>
#include <stdexcept>

namespace kelpo {

void HistoryBuffer::Initialize(int capacity) {
  _data.resize(capacity);
  _count = _start = 0;
}

void HistoryBuffer::Store(const HistoryRecord& record) {
  const int capacity = static_cast<int>(_data.size());
  if (capacity == 0) return;
  _data[_start] = record;
  if (++_start == capacity) _start = 0;
  _count = std::min(_count + 1, capacity);
}

const HistoryRecord& HistoryBuffer::Get(int numBehind) const {
  if (numBehind < 0) throw std::out_of_range("numBehind");
  const int slot = _start - 1 - std::min(numBehind, _count - 1);
  return _data[slot < 0 ? slot + _data.size() : slot];
}

}  // namespace kelpo
