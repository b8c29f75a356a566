#include <gtest/gtest.h>
#include <imgui/imgui.h>

#include "engine/fixtures/TestPicture.h"
#include "engine/input/UserInput.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/ToolWindows.h"

namespace kelpo {

TEST(ToolWindows, ShowClickableButtons) {
  class Tool final : public Component {};
  Device screen("test", 200, 100, true);
  Stage stage;
  Tool& tool = stage.Add("Tool").Add<Tool>();
  int presses = 0;
  stage.The<ToolWindows>().Add(tool, [&presses] {
    ImGui::SetNextWindowPos({0, 0});
    ImGui::Begin("tool", nullptr, ImGuiWindowFlags_NoTitleBar);
    if (ImGui::Button("press", {100, 50})) ++presses;
    ImGui::End();
    ImGui::SetNextWindowPos({130, 0});
    ImGui::Begin("second", nullptr, ImGuiWindowFlags_NoTitleBar);
    ImGui::Button("look", {50, 50});
    ImGui::End();
  });
  stage.The<ToolWindows>().Add(tool, [] {
    ImGui::Begin("broken");
    throw std::runtime_error("It is broken.");
  });
  const auto run = [&stage](int frames) {
    for (int i = 0; i < frames; ++i) stage.RunFrame(16ms);
  };

  run(2);
  EXPECT_NE(screen.Read().At(50, 35), Black);
  EXPECT_NE(screen.Read().At(150, 35), Black);
  stage.The<UserInput>().SetTouch({1, TouchPhase::Began, {50, 65}});
  run(2);
  stage.The<UserInput>().SetTouch({1, TouchPhase::Ended, {50, 65}});
  run(2);
  EXPECT_EQ(presses, 1);

  tool.SetEnabled(false);
  run(1);
  EXPECT_EQ(screen.Read().At(50, 35), Black);
}

}  // namespace kelpo
