#include "physics/NaiveBroadphase.h"

#include <cstring>

namespace kelpo {

int NaiveBroadphase::AddBody(QuibBody& body, const QuibAABB& box) {
  const int slot = static_cast<int>(_bodies.size());
  _bodies.push_back(&body);
  for (auto* column : {&_tops, &_bottoms, &_lefts, &_rights}) column->push_back(0);
  _hits.push_back(0);
  UpdateBody(slot, box);
  return slot;
}

QuibBody* NaiveBroadphase::RemoveBody(int slot) {
  const bool isLast = slot + 1 == static_cast<int>(_bodies.size());
  _bodies[slot] = _bodies.back();
  _bodies.pop_back();
  for (auto* column : {&_tops, &_bottoms, &_lefts, &_rights}) {
    (*column)[slot] = column->back();
    column->pop_back();
  }
  _hits.pop_back();
  return isLast ? nullptr : _bodies[slot];
}

void NaiveBroadphase::QueryOverlap(const QuibAABB& box, std::vector<QuibBody*>& found) const {
  // Without branches, so that the compiler can vectorize the loop.
  const std::size_t count = _bodies.size();
  const float* tops = _tops.data();
  const float* bottoms = _bottoms.data();
  const float* lefts = _lefts.data();
  const float* rights = _rights.data();
  unsigned char* hits = _hits.data();
  for (std::size_t i = 0; i < count; ++i) {
    hits[i] =
        (box.Left < rights[i]) & (lefts[i] < box.Right) & (box.Bottom < tops[i]) & (bottoms[i] < box.Top);
  }
  for (std::size_t i = 0; i < count; ++i) {
    const void* next = std::memchr(hits + i, 1, count - i);
    if (next == nullptr) break;
    i = static_cast<const unsigned char*>(next) - hits;
    found.push_back(_bodies[i]);
  }
}

}  // namespace kelpo
