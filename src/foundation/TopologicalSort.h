#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace kelpo {

// All nodes, the first end of every edge before its second. `print` turns a node into a text for the
// error when edges go in a circle or start at no node; those are the edges left in `edges` then.
//
// Among nodes that are ready together the order is fixed, if odd: each has a numbered place, the lowest
// goes first, and a newcomer takes the place that became free last.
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
    int place = ready.empty() ? 0 : static_cast<int>(ready.size() + freePlaces.size());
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
