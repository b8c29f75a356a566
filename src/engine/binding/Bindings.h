#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Component.h"
#include "reactive/CompositeDisposable.h"
#include "reactive/ReactiveObject.h"

namespace kelpo {

// Offers a view model to all that is bound on its object and below it. It can be bound itself: then it
// offers what a property of the next view model above holds.
class DataSource final : public Component {
 public:
  Field<std::shared_ptr<ReactiveObject>> Source{this, "Source", nullptr, &DataSource::Reconnect};

 private:
  void Reconnect();
};

// What stands in braces in a template:
//
//     {"Type": "Label", "Text": "{TimeLeft}"}                          the field follows the property
//     {"Type": "Toggle", "IsChecked": "{IsOn}", "Changed": "{IsOn}"}   and the event writes it
//     {"Type": "Button", "Clicked": "{BackClickHandler}"}              a command runs
//     {"Type": "Label", "Color": "{IsToday|BoolToColor #FFC93C #FFF4E4}"}  an adapter, with its options
//     {"Type": "TextField", "TextChanged": "{Age|StringToInt|AgeError}"}   why the last one wasn't taken
//     {"Type": "Label", "Text": "{ArsenalViewModel.Title}"}            not of the nearest view model
//     {"Name": "Badge", "Active": "{HasNews}"}                         the object is only there then
//
// What can't be bound says so in the log, and the rest works.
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

// Keeps its bindings while its object is on. The template makes it.
class Bindings final : public Component {
 public:
  Field<std::vector<Binding>> All{this, "All"};

  void Add(Component& target, std::string member, std::string path);  // in place of an earlier one
  bool Has(const Component& target, std::string_view member) const;
  void Connect();

 private:
  void OnEnable() override { Connect(); }
  void OnDisable() override { Disconnect(); }
  void Disconnect();
  void Connect(const Binding& binding);

  CompositeDisposable _subscriptions;
};

// Switches another object on and off.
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
