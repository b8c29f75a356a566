#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Component.h"
#include "reactive/CompositeDisposable.h"
#include "reactive/ReactiveObject.h"

namespace kelpo {

// Provides the view model for the bindings of its object and of all objects below. Source itself can be bound
// to a property of the next view model above, if that holds another view model.
class DataSource final : public Component {
 public:
  Field<std::shared_ptr<ReactiveObject>> Source{this, "Source", nullptr, &DataSource::Reconnect};

 private:
  void Reconnect();
};

// A binding, written in braces in a template:
//
//     {"Type": "Label", "Text": "{TimeLeft}"}                          the field follows the property
//     {"Type": "Toggle", "IsChecked": "{IsOn}", "Changed": "{IsOn}"}   and the event writes to it
//     {"Type": "Button", "Clicked": "{BackClickHandler}"}              a command runs
//     {"Type": "Label", "Color": "{IsToday|BoolToColor #FFC93C #FFF4E4}"}  an adapter, with its options
//     {"Type": "TextField", "TextChanged": "{Age|StringToInt|AgeError}"}   AgeError gets the error's text
//     {"Type": "Label", "Text": "{ArsenalViewModel.Title}"}            of the nearest ArsenalViewModel
//     {"Name": "Badge", "Active": "{HasNews}"}                         the object is active while it's true
//
// A binding that fails is logged, and the others still work.
struct Binding {
  Handle<Component> Target;
  std::string Member;
  std::string Path;  // without the braces

  static bool IsPath(std::string_view text) {
    return text.size() > 2 && text[0] == '{' && text.back() == '}';
  }
  std::string Describe() const;  // "Screen/Title, Label.Text "{Name}""
  void Members(auto&& member) { member("Target", Target), member("Member", Member), member("Path", Path); }
};

// Keeps its bindings connected while its object is active. Templates with bindings add this component.
class Bindings final : public Component {
 public:
  Field<std::vector<Binding>> All{this, "All"};

  void Add(Component& target, std::string member, std::string path);  // replaces the member's earlier binding
  bool Has(const Component& target, std::string_view member) const;
  void Connect();

 private:
  void OnEnable() override { Connect(); }
  void OnDisable() override { Disconnect(); }
  void Disconnect();
  void Connect(const Binding& binding);

  CompositeDisposable _subscriptions;
};

// Activates and deactivates another object.
class GameObjectActivationController final : public Component {
 public:
  Field<Handle<SceneObject>> TargetGameObject{this, "TargetGameObject"};
  ComputedField<bool> IsActivateTarget{this, "IsActivateTarget", &GameObjectActivationController::IsActive,
                                       &GameObjectActivationController::Activate};

 private:
  bool IsActive() const;
  void Activate(bool isActive);
};

}  // namespace kelpo
