#pragma once

#include <vector>

#include "physics/QuibAABB.h"

namespace kelpo {

// The broad phase for static bodies: a balanced tree of boxes. A query finds all bodies that it may touch,
// and some others. Their order depends on the shape of the tree, and decides in which order collisions are
// handled. So client and server must build the tree by exactly the same steps.
class TreeBroadphase {
 public:
  // Returns the index of the body's leaf, which the other two functions need.
  int AddBody(QuibBody& body, const QuibAABB& box);
  void RemoveBody(int leaf);
  void UpdateBody(int leaf, const QuibAABB& box);

  // These append to `found`.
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

  // Measure the quality of the tree.
  int Height() const { return _root == None ? 0 : _nodes[_root].Height; }
  int MaxBalance() const;   // the largest difference in height between two siblings
  float AreaRatio() const;  // the sum of all nodes' perimeters, divided by the root's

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
  // Adds the body of a leaf without testing its box.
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
  mutable std::vector<int> _open;  // nodes that the current query has yet to visit
};

}  // namespace kelpo
