#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "foundation/Pooled.h"

namespace kelpo {

// A stream of bytes in memory, with one position for reading and writing. It reuses the memory of earlier
// streams on this thread.
class ReusableMemoryStream {
 public:
  static constexpr std::size_t DefaultCapacity = 1 << 20;

  explicit ReusableMemoryStream(std::span<const std::uint8_t> bytes = {}) {
    if (_bytes->capacity() > DefaultCapacity) _bytes->shrink_to_fit();  // an earlier stream needed much more
    _bytes->reserve(DefaultCapacity);
    _bytes->assign(bytes.begin(), bytes.end());
  }

  std::size_t Position = 0;
  std::size_t Length() const { return _bytes->size(); }
  void SetLength(std::size_t length) {  // new bytes are 0
    _bytes->resize(length);
    Position = std::min(Position, length);
  }

  // Overwrites the bytes at the position, and extends the stream if needed.
  void Write(std::span<const std::uint8_t> bytes) {
    if (Length() < Position + bytes.size()) _bytes->resize(Position + bytes.size());
    std::ranges::copy(bytes, _bytes->begin() + std::ptrdiff_t(Position));
    Position += bytes.size();
  }
  // Reads as many bytes as there are, up to the target's size; returns their number.
  std::size_t Read(std::span<std::uint8_t> target) {
    const auto rest = std::span(*_bytes).subspan(std::min(Position, Length()));
    const std::size_t count = std::min(target.size(), rest.size());
    std::ranges::copy(rest.first(count), target.begin());
    Position += count;
    return count;
  }
  std::vector<std::uint8_t> ToArray() const { return {_bytes->begin(), _bytes->end()}; }

 private:
  Pooled<std::vector<std::uint8_t>> _bytes;
};

}  // namespace kelpo
