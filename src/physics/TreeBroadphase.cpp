#include "physics/TreeBroadphase.h"

#include <algorithm>
#include <cstdlib>

#include "physics/QuibConfig.h"

namespace kelpo {

int TreeBroadphase::AddBody(QuibBody& body, const QuibAABB& box) {
  const int leaf = AllocateNode();
  _nodes[leaf].Box = box.Expanded(QuibConfig::AabbExtension);
  _nodes[leaf].Body = &body;
  InsertLeaf(leaf);
  return leaf;
}

void TreeBroadphase::RemoveBody(int leaf) {
  RemoveLeaf(leaf);
  FreeNode(leaf);
}

void TreeBroadphase::UpdateBody(int leaf, const QuibAABB& box) {
  if (_nodes[leaf].Box.Contains(box)) return;
  RemoveLeaf(leaf);
  _nodes[leaf].Box = box.Expanded(QuibConfig::AabbExtension);
  InsertLeaf(leaf);
}

int TreeBroadphase::AllocateNode() {
  if (_free == None) {
    _nodes.emplace_back();
    return static_cast<int>(_nodes.size()) - 1;
  }
  const int index = _free;
  _free = _nodes[index].Parent;
  _nodes[index] = {};
  return index;
}

void TreeBroadphase::FreeNode(int index) {
  _nodes[index].Height = -1;
  _nodes[index].Parent = _free;
  _free = index;
}

void TreeBroadphase::InsertLeaf(int leaf) {
  if (_root == None) {
    _root = leaf;
    _nodes[leaf].Parent = None;
    return;
  }
  const int sibling = FindBestSibling(_nodes[leaf].Box);
  const int oldParent = _nodes[sibling].Parent;
  const int newParent = AllocateNode();
  ReplaceChild(oldParent, sibling, newParent);
  _nodes[newParent].Left = sibling;
  _nodes[newParent].Right = leaf;
  _nodes[sibling].Parent = _nodes[leaf].Parent = newParent;
  FixAncestors(newParent);
}

void TreeBroadphase::RemoveLeaf(int leaf) {
  if (leaf == _root) {
    _root = None;
    return;
  }
  const int parent = _nodes[leaf].Parent;
  const int grandParent = _nodes[parent].Parent;
  const int sibling = _nodes[parent].Left == leaf ? _nodes[parent].Right : _nodes[parent].Left;
  ReplaceChild(grandParent, parent, sibling);
  FreeNode(parent);
  FixAncestors(grandParent);
}

// Goes down to the cheaper child each time, and ends at a leaf, or at a node whose left child is the cheaper
// one and has a cost above 0.
int TreeBroadphase::FindBestSibling(const QuibAABB& box) const {
  int index = _root;
  while (!_nodes[index].IsLeaf()) {
    const Node& node = _nodes[index];
    const float inheritance = -2 * node.Box.Perimeter();
    const float costLeft = inheritance + GetCost(node.Left, box);
    const float costRight = inheritance + GetCost(node.Right, box);
    if (costLeft > 0 && costLeft < costRight) return index;
    index = costLeft < costRight ? node.Left : node.Right;
  }
  return index;
}

float TreeBroadphase::GetCost(int index, const QuibAABB& box) const {
  const Node& node = _nodes[index];
  const float merged = node.Box.Merged(box).Perimeter();
  return node.IsLeaf() ? merged : merged - node.Box.Perimeter();
}

void TreeBroadphase::ReplaceChild(int parent, int child, int replacement) {
  _nodes[replacement].Parent = parent;
  if (parent == None) {
    _root = replacement;
  } else if (_nodes[parent].Left == child) {
    _nodes[parent].Left = replacement;
  } else {
    _nodes[parent].Right = replacement;
  }
}

void TreeBroadphase::FixAncestors(int index) {
  while (index != None) {
    index = Balance(index);
    Refit(index);
    index = _nodes[index].Parent;
  }
}

void TreeBroadphase::Refit(int index) {
  Node& node = _nodes[index];
  const Node& left = _nodes[node.Left];
  const Node& right = _nodes[node.Right];
  node.Box = left.Box.Merged(right.Box);
  node.Height = 1 + std::max(left.Height, right.Height);
}

// If one child of A is taller than the other by two or more, it takes the place of A, and A becomes its left
// child. Returns the node that is in this place afterwards.
int TreeBroadphase::Balance(int a) {
  Node& nodeA = _nodes[a];
  if (nodeA.IsLeaf()) return a;
  const int balance = _nodes[nodeA.Right].Height - _nodes[nodeA.Left].Height;
  if (balance >= -1 && balance <= 1) return a;

  int& taller = balance > 1 ? nodeA.Right : nodeA.Left;
  const int risen = taller;
  Node& nodeRisen = _nodes[risen];
  int kept = nodeRisen.Right;
  int given = nodeRisen.Left;
  if (_nodes[given].Height > _nodes[kept].Height) std::swap(kept, given);

  ReplaceChild(nodeA.Parent, a, risen);
  nodeRisen.Left = a;
  nodeRisen.Right = kept;
  nodeA.Parent = risen;
  taller = given;
  _nodes[given].Parent = a;
  Refit(a);
  Refit(risen);
  return risen;
}

int TreeBroadphase::MaxBalance() const {
  int result = 0;
  for (const Node& node : _nodes) {
    if (node.Height <= 0) continue;
    result = std::max(result, std::abs(_nodes[node.Right].Height - _nodes[node.Left].Height));
  }
  return result;
}

float TreeBroadphase::AreaRatio() const {
  if (_root == None) return 0;
  float sum = 0;
  for (const Node& node : _nodes) {
    if (node.Height >= 0) sum += node.Box.Perimeter();
  }
  return sum / _nodes[_root].Box.Perimeter();
}

}  // namespace kelpo
