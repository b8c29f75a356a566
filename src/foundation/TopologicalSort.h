#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace kelpo {

// Sorts the nodes so that the first node of every edge comes before the second one. If edges form a cycle or
// start at an unknown node, throws an error that lists them by `print`, and leaves them in `edges`.
//
// The order of nodes that are ready at the same time is fixed, too: each has a numbered place, the lowest one
// goes first, and a new node takes the place that was freed last.
template <typename T, typename Print, typename Equal = std::equal_to<T>>
std::vector<T> TopologicalSort(const std::vector<T>& nodes, std::vector<std::pair<T, T>>& edges, Print print,
                               Equal equal = {}) {
  const auto waits = [&](const T& node) {
    return std::any_of(edges.begin(), edges.end(),
                       [&](const auto& edge) { return equal(edge.second, node); });
  };

  std::map<int, T> ready;
  std::vector<int> freePlaces;
  const auto add = [&](const T& node) {
    int place = static_cast<int>(ready.size());
    if (ready.empty()) freePlaces.clear();
    if (!freePlaces.empty()) {
      place = freePlaces.back();
      freePlaces.pop_back();
    }
    ready.emplace(place, node);
  };
  for (const T& node : nodes) {
    if (!waits(node)) add(node);
  }

  std::vector<T> sorted;
  while (!ready.empty()) {
    freePlaces.push_back(ready.begin()->first);
    sorted.push_back(std::move(ready.extract(ready.begin()).mapped()));
    for (auto edge = edges.begin(); edge != edges.end();) {
      if (!equal(sorted.back(), edge->first)) {
        ++edge;
        continue;
      }
      const T next = edge->second;
      edge = edges.erase(edge);
      if (!waits(next)) add(next);
    }
  }

  if (edges.empty()) return sorted;
  std::string message = "Cycle references where found!\n";
  for (const auto& [from, to] : edges) {
    if (message.back() != '\n') message += ",";
    message += "(" + print(from) + ", " + print(to) + ")";
  }
  throw std::runtime_error(message);
}

}  // namespace kelpo
