#pragma once

#include <vector>

#include "physics/QuibAABB.h"

namespace kelpo {

// Bodies that seldom move, in a balanced tree of boxes. What a query gives is a first guess: everything that
// it may touch, and some more. The order of what it gives follows from the shape of the tree, and the order
// in which bodies push each other from that; so every step of building the tree is binding.
class TreeBroadphase {
 public:
  // The index of the body's leaf, which the other two want back.
  int AddBody(QuibBody& body, const QuibAABB& box);
  void RemoveBody(int leaf);
  void UpdateBody(int leaf, const QuibAABB& box);

  // Appends to `found`.
  void QueryOverlap(const QuibAABB& box, std::vector<QuibBody*>& found) const {
    Query([&](const QuibAABB& node) { return node.Intersect(box); }, found);
  }
  void QueryPoint(Vector2 point, std::vector<QuibBody*>& found) const {
    Query([&](const QuibAABB& node) { return node.QueryPoint(point); }, found);
  }
  void QueryCircle(Vector2 point, float radius, std::vector<QuibBody*>& found) const {
    Query([&](const QuibAABB& node) { return node.QueryCircleApprox(point, radius); }, found);
  }
  void RayCast(const QuibRayCast& ray, std::vector<QuibBody*>& found) const {
    Query([&](const QuibAABB& node) { return node.RayCast(ray); }, found);
  }
  void CircleCast(const QuibRayCast& ray, float radius, std::vector<QuibBody*>& found) const {
    Query([&](const QuibAABB& node) { return node.CircleCastApprox(ray, radius); }, found);
  }

  // How well the tree is built.
  int Height() const { return _root == None ? 0 : _nodes[_root].Height; }
  int MaxBalance() const;   // the largest difference in height between two siblings
  float AreaRatio() const;  // the perimeters of all nodes, as multiples of the root's

 private:
  static constexpr int None = -1;

  struct Node {
    QuibAABB Box;
    int Left = None;
    int Right = None;
    int Parent = None;  // of a free node: the next free one
    int Height = 0;     // 0 for a leaf, -1 for a free node
    QuibBody* Body = nullptr;

    bool IsLeaf() const { return Left == None; }
  };

  template <typename Test>
  void Query(Test test, std::vector<QuibBody*>& found) const {
    _open.clear();
    Expand(_root, found);
    while (!_open.empty()) {
      const Node& node = _nodes[_open.back()];
      _open.pop_back();
      if (!test(node.Box)) continue;
      Expand(node.Left, found);
      Expand(node.Right, found);
    }
  }
  // A leaf is given without a look at its own box.
  void Expand(int index, std::vector<QuibBody*>& found) const {
    if (index == None) return;
    if (_nodes[index].IsLeaf()) {
      found.push_back(_nodes[index].Body);
    } else {
      _open.push_back(index);
    }
  }

  int AllocateNode();
  void FreeNode(int index);
  void InsertLeaf(int leaf);
  void RemoveLeaf(int leaf);
  int FindBestSibling(const QuibAABB& box) const;
  float GetCost(int index, const QuibAABB& box) const;
  void ReplaceChild(int parent, int child, int replacement);
  void FixAncestors(int index);
  void Refit(int index);
  int Balance(int index);

  std::vector<Node> _nodes;
  int _free = None;
  int _root = None;
  mutable std::vector<int> _open;  // of the running query
};

}  // namespace kelpo
