#pragma once

#include <vector>

#include "physics/QuibAABB.h"

namespace kelpo {

// The broad phase for dynamic bodies: a plain list, and an array for each side of their boxes, which is fast
// to search. Removing a body moves the last one to its slot.
class NaiveBroadphase {
 public:
  const std::vector<QuibBody*>& Bodies() const { return _bodies; }

  // Returns the slot of the body.
  int AddBody(QuibBody& body, const QuibAABB& box);
  // Returns the body that was moved to this slot; null if the last one was removed.
  QuibBody* RemoveBody(int slot);
  void UpdateBody(int slot, const QuibAABB& box) {
    _tops[slot] = box.Top;
    _bottoms[slot] = box.Bottom;
    _lefts[slot] = box.Left;
    _rights[slot] = box.Right;
  }

  // Appends exactly the bodies whose boxes intersect this one.
  void QueryOverlap(const QuibAABB& box, std::vector<QuibBody*>& found) const;

 private:
  std::vector<QuibBody*> _bodies;
  std::vector<float> _tops, _bottoms, _lefts, _rights;
  mutable std::vector<unsigned char> _hits;
};

}  // namespace kelpo
