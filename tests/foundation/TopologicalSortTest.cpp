#include <gtest/gtest.h>

#include "foundation/TopologicalSort.h"

namespace kelpo {
namespace {

using Edges = std::vector<std::pair<char, char>>;

std::string Sort(const std::string& nodes, Edges& edges) {
  const std::vector<char> sorted = TopologicalSort(std::vector<char>(nodes.begin(), nodes.end()), edges,
                                                   [](char node) { return std::string(1, node); });
  return {sorted.begin(), sorted.end()};
}

TEST(TopologicalSort, SortsNodesAfterTheirDependencies) {
  struct Case {
    const char* nodes;
    Edges edges;
    const char* sorted;
  };
  Case cases[] = {
      {"CBA", {{'A', 'B'}, {'B', 'C'}}, "ABC"},
      {"XAYB", {}, "XAYB"},
      // A and B free the places 0 and 1. Of the nodes that waited for B, C takes place 1 and D place 0.
      {"ABZCD", {{'B', 'C'}, {'B', 'D'}}, "ABDCZ"},
      // C waits for both.
      {"ABC", {{'A', 'C'}, {'B', 'C'}}, "ABC"},
  };
  for (Case& c : cases) {
    EXPECT_EQ(Sort(c.nodes, c.edges), c.sorted);
    EXPECT_TRUE(c.edges.empty());
  }
}

TEST(TopologicalSort, ReportsCycles) {
  Edges edges = {{'A', 'B'}, {'B', 'C'}, {'C', 'B'}, {'?', 'D'}};
  try {
    Sort("ABCD", edges);
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "Cycle references where found!\n(B, C),(C, B),(?, D)");
  }
  EXPECT_EQ(edges.size(), 3u);
}

}  // namespace
}  // namespace kelpo
