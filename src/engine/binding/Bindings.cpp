#include "engine/binding/Bindings.h"

#include <algorithm>

#include "engine/binding/Adapters.h"
#include "engine/stage/SceneObject.h"
#include "foundation/LogManager.h"
#include "foundation/TypeName.h"

namespace kelpo {

namespace {

// "Type.Property|Adapter options", without the braces.
struct Path {
  std::string_view Type, Property, Adapter;

  explicit Path(std::string_view text) {
    if (const auto bar = text.find('|'); bar != text.npos) {
      Adapter = text.substr(bar + 1);
      text = text.substr(0, bar);
    }
    const auto dot = text.find('.');
    if (dot != text.npos) Type = text.substr(0, dot);
    Property = dot == text.npos ? text : text.substr(dot + 1);
  }
};

// The nearest one above; of a certain class, if one is named. A source that is bound itself is passed over.
std::shared_ptr<ReactiveObject> FindSource(const Component& target, std::string_view type) {
  for (const SceneObject* object = &target.Owner(); object != nullptr; object = object->Parent()) {
    const auto* found = object->Get<DataSource>();
    if (found == nullptr || found == &target) continue;
    const auto& source = found->Source();
    if (type.empty() || (source != nullptr && ShortName(TypeName(typeid(*source))) == type)) return source;
  }
  throw std::runtime_error("There is no view model " + std::string(type) + " above it.");
}

}  // namespace

void DataSource::Reconnect() {
  for (Bindings* bindings : Owner().AllBelow<Bindings>()) bindings->Connect();
}

void Bindings::Add(Component& target, std::string member, std::string path) {
  auto all = All();
  std::erase_if(all, [&](const Binding& known) { return known.Target == &target && known.Member == member; });
  if (!path.empty()) all.push_back({&target, std::move(member), std::move(path)});
  All = std::move(all);
}

void Bindings::Disconnect() {
  _subscriptions.Clear();
  for (const Binding& binding : All()) {
    AnyComponentEvent* event = binding.Target ? binding.Target->FindEvent(binding.Member) : nullptr;
    if (event != nullptr) event->StopListening(this);
  }
}

void Bindings::Connect() {
  Disconnect();
  for (const Binding& binding : All()) {
    try {
      Connect(binding);
    } catch (const std::exception& error) {
      Error(LogOf<Bindings>(),
            binding.Target->Owner().Path() + ", " + binding.Member + " \"" + binding.Path + "\"", error);
    }
  }
}

void Bindings::Connect(const Binding& binding) {
  const Path path(binding.Path);
  const auto source = FindSource(*binding.Target, path.Type);
  if (source == nullptr) return;  // nothing is chosen there now
  ReactiveProperty* property = source->FindProperty(path.Property);
  if (property == nullptr) throw std::runtime_error("There is no such property.");

  if (AnyField* field = binding.Target->FindField(binding.Member)) {
    const auto copy = [this, field, property, source, binding, adapter = std::string(path.Adapter)] {
      try {
        field->SetValue(Adapters::Convert(adapter, property->GetValue()));
      } catch (const std::exception& error) {
        Error(LogOf<Bindings>(),
              "Failed to convert value from " + binding.Path + " to " + Owner().Path() + ", " +
                  binding.Member + ".",
              error);
      }
    };
    copy();
    _subscriptions.Add(property->Changes().Subscribe([copy](const void*) { copy(); }));
  } else if (AnyComponentEvent* event = binding.Target->FindEvent(binding.Member)) {
    event->ListenAny(this, [property, source, adapter = std::string(path.Adapter)](const Value& argument) {
      property->SetValue(Adapters::Convert(adapter, argument));
    });
  }
}

bool GameObjectActivationController::IsActive() const {
  return TargetGameObject() && TargetGameObject->IsActive();
}
void GameObjectActivationController::Activate(bool isActive) {
  if (TargetGameObject()) TargetGameObject->SetActive(isActive);
}

}  // namespace kelpo
