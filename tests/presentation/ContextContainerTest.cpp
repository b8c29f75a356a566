#include <gtest/gtest.h>

#include "engine/stage/Stage.h"
#include "presentation/ContextContainer.h"

namespace kelpo {
namespace {

struct Team {
  int Number;
  static Team Default() { return {1}; }
};

TEST(ContextContainer, ProvidesValuesToObjectsBelow) {
  Stage stage;
  SceneObject& panel = stage.Add("Panel");
  SceneObject& button = panel.AddChild("Row").AddChild("Button");
  EXPECT_EQ(GetContext<int>(button), 0);
  EXPECT_EQ(GetContext<Team>(button).Number, 1);
  SetContext(panel, 5);
  SetContext(panel, Team{2});
  SetContext(*button.Parent(), 6);
  EXPECT_EQ(GetContext<int>(button), 6);
  EXPECT_EQ(GetContext<int>(panel), 5);
  EXPECT_EQ(GetContext<Team>(button).Number, 2);
}

TEST(ContextContainer, FillsAContainerWithACollection) {
  Stage stage;
  SceneObject& panel = stage.Add("Panel");
  const auto fill = FillWithCollection(panel, [&](const Value& item) {
    const int number = item.As<int>();
    return number == 0 ? nullptr : &panel.AddChild(std::to_string(number));
  });
  const auto shown = [&] {
    stage.RunFrame(16ms);
    std::string names;
    for (const auto& child : panel.Children()) names += child->Name();
    return names;
  };
  int joint = 0;
  for (const int item : {3, 0, 4, 3}) {
    fill({.Change = CollectionChange::Added, .Collection = nullptr, .JointId = --joint, .Item = item});
  }
  EXPECT_EQ(shown(), "343");
  fill({.Change = CollectionChange::Removed, .Collection = nullptr, .JointId = -1, .Item = 3});
  EXPECT_EQ(shown(), "43");
  fill({CollectionChange::Cleared, nullptr});
  EXPECT_EQ(shown(), "");
}

}  // namespace
}  // namespace kelpo
