#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Graphic.h"

namespace kelpo {

struct NamedColor {
  std::string Name;
  class Color Color;

  void Members(auto&& member) { member("Name", Name), member("Color", Color); }
  friend bool operator==(const NamedColor&, const NamedColor&) = default;
};

// Sets the colour of a graphic by its name in a list.
class GraphicColorChanger final : public Component {
 public:
  Field<Handle<Graphic>> TargetGraphic{this, "TargetGraphic"};
  Field<std::vector<NamedColor>> NamedColors{this, "NamedColors"};
  Field<std::string> CurrentColorName{this, "CurrentColorName", {}, &GraphicColorChanger::Show};

 private:
  void OnWake() override { Show(); }
  void Show() {
    for (const auto& [name, color] : NamedColors()) {
      if (name == CurrentColorName() && TargetGraphic()) TargetGraphic->Color = color;
    }
  }
};

}  // namespace kelpo
