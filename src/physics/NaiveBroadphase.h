#pragma once

#include <vector>

#include "physics/QuibAABB.h"

namespace kelpo {

// Bodies that move all the time: a plain list, and their boxes in columns that are quick to run through.
// Removing a body puts the last one in its place.
class NaiveBroadphase {
 public:
  const std::vector<QuibBody*>& Bodies() const { return _bodies; }

  // The slot of the body.
  int AddBody(QuibBody& body, const QuibAABB& box);
  // The body that took its slot; null for the last one.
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
