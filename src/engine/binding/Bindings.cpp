#include "engine/binding/Bindings.h"

#include <algorithm>

#include "engine/binding/Adapters.h"
#include "engine/stage/SceneObject.h"
#include "foundation/LogManager.h"
#include "foundation/TypeName.h"

namespace kelpo {

namespace {

// "Type.Property|Adapter options|ErrorProperty"
struct Path {
  std::string_view Type, Property, Adapter, Error;

  explicit Path(std::string_view text) {
    Property = Next(text), Adapter = Next(text), Error = Next(text);
    const std::size_t dot = Property.find('.');
    if (dot == Property.npos) return;
    Type = Property.substr(0, dot);
    Property.remove_prefix(dot + 1);
  }

 private:
  static std::string_view Next(std::string_view& text) {
    const std::string_view part = text.substr(0, text.find('|'));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    return part;
  }
};

std::string ClassOf(const ReactiveObject& source) { return ShortName(GetTypeName(source)); }

// Returns the view model of the nearest DataSource above the target; with a type, the nearest one of that
// class. A DataSource that is itself the target is skipped. Null if the DataSource is empty now; throws if
// there is none.
std::shared_ptr<ReactiveObject> FindSource(const Component& target, std::string_view type) {
  for (const SceneObject* object = &target.Owner(); object != nullptr; object = object->Parent()) {
    const auto* found = object->Get<DataSource>();
    if (found == nullptr || found == &target) continue;
    const auto& source = found->Source();
    if (type.empty() || (source != nullptr && ClassOf(*source) == type)) return source;
  }
  throw std::runtime_error("There is no view model " + std::string(type) + " above it.");
}

ReactiveProperty& FindProperty(const ReactiveObject& source, std::string_view name) {
  if (ReactiveProperty* property = source.FindProperty(name)) return *property;
  throw std::runtime_error("Property \"" + std::string(name) + "\" not found on view-model \"" +
                           ClassOf(source) + "\".");
}

void Set(AnyField& field, const Value& value) {
  if (value.Type() != field.Type())
    throw std::runtime_error("The value is a " + ShortName(TypeName(value.Type())) +
                             ", but the field needs a " + ShortName(TypeName(field.Type())) + ".");
  field.SetValue(value);
}

}  // namespace

void DataSource::Reconnect() {
  for (Bindings* bindings : Owner().AllBelow<Bindings>()) bindings->Connect();
}

std::string Binding::Describe() const {
  return Target->Owner().Path() + ", " + Target->Type().Name() + "." + Member + " \"{" + Path + "}\"";
}

void Bindings::Add(Component& target, std::string member, std::string path) {
  auto all = All();
  std::erase_if(all, [&](const Binding& known) { return known.Target == &target && known.Member == member; });
  if (!path.empty()) all.push_back({&target, std::move(member), std::move(path)});
  All = std::move(all);
}

bool Bindings::Has(const Component& target, std::string_view member) const {
  return std::ranges::any_of(
      All(), [&](const Binding& known) { return known.Target == &target && known.Member == member; });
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
      if (binding.Target) Connect(binding);
    } catch (const std::exception& error) {
      Error(LogOf<Bindings>(), "Unable to bind " + binding.Describe(), error);
    }
  }
}

void Bindings::Connect(const Binding& binding) {
  const Path path(binding.Path);
  const auto source = FindSource(*binding.Target, path.Type);
  if (source == nullptr) return;
  ReactiveProperty& property = FindProperty(*source, path.Property);

  if (AnyField* field = binding.Target->FindField(binding.Member)) {
    const auto copy = [field, &property, &binding, adapt = MakeAdapter(path.Adapter)] {
      try {
        Set(*field, adapt(property.GetValue()));
      } catch (const std::exception& error) {
        Error(LogOf<Bindings>(), "Failed to convert value for " + binding.Describe(), error);
      }
    };
    copy();
    _subscriptions.Add(property.Changes().Subscribe([copy](const void*) { copy(); }));
  } else if (AnyComponentEvent* event = binding.Target->FindEvent(binding.Member)) {
    ReactiveProperty* problem = path.Error.empty() ? nullptr : &FindProperty(*source, path.Error);
    event->ListenAny(this,
                     [source, &property, problem, adapt = MakeAdapter(path.Adapter)](const Value& argument) {
                       try {
                         property.SetValue(adapt(argument));
                         if (problem != nullptr) problem->SetValue(std::string());
                       } catch (const std::exception& error) {
                         if (problem == nullptr) throw;
                         problem->SetValue(std::string(error.what()));
                       }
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
