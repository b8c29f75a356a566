#include "protocol/Json.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>
#include <tuple>

namespace kelpo {
namespace {

// Objects keep the order of the text: tables and dictionaries are ordered.
using Json = nlohmann::ordered_json;

bool IsSameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(
      a, b, {}, [](unsigned char letter) { return std::tolower(letter); },
      [](unsigned char letter) { return std::tolower(letter); });
}

class JsonReader {
 public:
  explicit JsonReader(UnknownMembers unknown) : _unknown(unknown) {}

  void Read(const Form& form, void* value, const Json& json) {
    switch (form.kind) {
      case Form::Kind::Int:
        return Set(value, Number<std::int32_t>(json));
      case Form::Kind::Long:
        return Set(value, Number<std::int64_t>(json));
      case Form::Kind::Byte:
        return Set(value, Number<std::uint8_t>(json));
      case Form::Kind::Bool:
        return Set(value, json.get<bool>());
      case Form::Kind::Float:
        return Set(value, json.get<float>());
      case Form::Kind::Double:
        return Set(value, json.get<double>());
      case Form::Kind::Decimal:
        return Set(value, Decimal{json.get<double>()});
      case Form::Kind::DateTime:
        return Set(value, ParseDateTime(json.get<std::string>()));
      case Form::Kind::TimeSpan:
        return Set(value, ParseTimeSpan(json.get<std::string>()));
      case Form::Kind::String:
      case Form::Kind::Secret:
        return Set(value, json.is_null() ? String() : String(json.get<std::string>()));
      case Form::Kind::Enumeration:
        return SetNumber(form, value, Enumerator(form, json));
      case Form::Kind::Optional:
      case Form::Kind::List:
      case Form::Kind::Map:
        return ReadItems(form, value, json);
      case Form::Kind::Record:
        return ReadRecord(form, value, json);
      case Form::Kind::Bytes:
      case Form::Kind::Entry:
        throw InvalidJson("bytes aren't supported in JSON");
    }
  }

 private:
  template <typename T>
  static void Set(void* place, T value) {
    *static_cast<T*>(place) = std::move(value);
  }

  template <typename T>
  static T Number(const Json& json) {
    if (!json.is_number_integer() || json.get<T>() != json) {
      const std::string found = json.is_primitive() ? json.dump() : json.type_name();
      throw InvalidJson(fmt::format("{} is not a {}-byte integer", found, sizeof(T)));
    }
    return json.get<T>();
  }

  static std::int32_t Enumerator(const Form& form, const Json& json) {
    if (json.is_number()) return Number<std::int32_t>(json);
    const auto name = json.get<std::string>();
    for (const auto& enumerator : form.enumerators) {
      if (enumerator.name == name) return enumerator.number;
    }
    throw InvalidJson(fmt::format("\"{}\" is not a {}", name, form.ShortName()));
  }

  void ReadRecord(const Form& form, void* value, const Json& json) {
    if (json.is_array() && json.size() == form.members.size()) {
      for (std::size_t i = 0; i < json.size(); ++i) {
        const Form::Member& member = form.members[i];
        ReadAt(std::string(member.name), *member.form, member.In(value), json[i]);
      }
      return;
    }
    if (!json.is_object())
      throw InvalidJson(fmt::format("{} is not a {}", json.type_name(), form.ShortName()));
    for (const auto& [name, content] : json.items()) {
      const auto member = std::find_if(form.members.begin(), form.members.end(),
                                       [&](const auto& it) { return IsSameName(it.name, name); });
      if (member != form.members.end()) {
        ReadAt(name, *member->form, member->In(value), content);
      } else if (_unknown == UnknownMembers::Refuse) {
        throw InvalidJson(fmt::format("{} has no member \"{}\"", form.ShortName(), name));
      }
    }
  }

  void ReadItems(const Form& form, void* holder, const Json& json) {
    form.holder->clear(holder, !json.is_null());
    if (json.is_null()) return;
    if (form.kind == Form::Kind::Optional) return Read(*form.item, form.holder->append(holder), json);

    const bool isMap = form.kind == Form::Kind::Map;
    if (isMap ? !json.is_object() : !json.is_array()) {
      throw InvalidJson(
          fmt::format("{} where {} is wanted", json.type_name(), isMap ? "an object" : "an array"));
    }
    for (const auto& [key, content] : json.items()) {
      void* item = form.holder->append(holder);
      if (isMap) {
        const auto& [keyMember, valueMember] = std::tie(form.item->members[0], form.item->members[1]);
        ReadKey(*keyMember.form, keyMember.In(item), key);
        ReadAt(key, *valueMember.form, valueMember.In(item), content);
      } else {
        ReadAt(key, *form.item, item, content);
      }
    }
    if (isMap && HasRepeatedKey(form, holder)) throw InvalidJson("duplicate key");
  }

  // JSON keys are always strings. If the map's keys are numbers, the string contains the number.
  void ReadKey(const Form& form, void* value, const std::string& key) {
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), number);
    const bool isNumber = error == std::errc() && end == key.data() + key.size();
    Read(form, value, isNumber && form.kind != Form::Kind::String ? Json(number) : Json(key));
  }

  void ReadAt(const std::string& place, const Form& form, void* value, const Json& json) {
    try {
      Read(form, value, json);
    } catch (const std::exception& e) {
      throw InvalidJson(fmt::format("{}/{}", place, e.what()));
    }
  }

  UnknownMembers _unknown;
};

Json TextOf(const String& text) { return text.IsAbsent() ? Json() : Json(static_cast<std::string>(text)); }

Json Write(const Form& form, const void* value);

Json WriteItems(const Form& form, const void* holder) {
  if (form.holder->isAbsent(holder)) return nullptr;
  if (form.kind == Form::Kind::Optional) return Write(*form.item, form.holder->at(holder, 0));

  Json items = form.kind == Form::Kind::Map ? Json::object() : Json::array();
  for (std::size_t i = 0; i < form.holder->count(holder); ++i) {
    const void* item = form.holder->at(holder, i);
    if (form.kind == Form::Kind::List) {
      items.push_back(Write(*form.item, item));
      continue;
    }
    const auto& [key, content] = std::tie(form.item->members[0], form.item->members[1]);
    const Json name = Write(*key.form, key.In(item));
    items[name.is_string() ? name.get<std::string>() : name.dump()] = Write(*content.form, content.In(item));
  }
  return items;
}

Json Write(const Form& form, const void* value) {
  switch (form.kind) {
    case Form::Kind::Int:
      return Form::As<std::int32_t>(value);
    case Form::Kind::Long:
      return Form::As<std::int64_t>(value);
    case Form::Kind::Byte:
      return Form::As<std::uint8_t>(value);
    case Form::Kind::Bool:
      return Form::As<bool>(value);
    case Form::Kind::Float:
      return Form::As<float>(value);
    case Form::Kind::Double:
      return Form::As<double>(value);
    case Form::Kind::Decimal:
      return Form::As<Decimal>(value).Value;
    case Form::Kind::DateTime:
      return ToText(Form::As<DateTime>(value));
    case Form::Kind::TimeSpan:
      return ToText(Form::As<TimeSpan>(value));
    case Form::Kind::String:
    case Form::Kind::Secret:
      return TextOf(Form::As<String>(value));
    case Form::Kind::Enumeration:
      return NumberOf(form, value);
    case Form::Kind::Optional:
    case Form::Kind::List:
    case Form::Kind::Map:
      return WriteItems(form, value);
    case Form::Kind::Record:
      break;
    case Form::Kind::Bytes:
    case Form::Kind::Entry:
      throw InvalidJson("bytes aren't supported in JSON");
  }
  Json record = Json::object();
  for (const auto& member : form.members) {
    record[std::string(member.name)] = Write(*member.form, member.In(value));
  }
  return record;
}

}  // namespace

std::string WriteJson(const Form& form, const void* value, Formatting formatting) {
  try {
    return Write(form, value).dump(formatting == Formatting::Indented ? 2 : -1);
  } catch (const Json::exception& e) {
    throw InvalidJson(e.what());
  }
}

void CheckForDuplicates(std::string_view json) {
  std::istringstream text{std::string(json)};
  std::vector<std::set<std::string>> members;  // of the objects that the parser is in
  const auto check = [&](int, Json::parse_event_t event, const Json& parsed) {
    if (event == Json::parse_event_t::object_start) members.emplace_back();
    if (event == Json::parse_event_t::object_end) members.pop_back();
    if (event == Json::parse_event_t::key && !members.back().insert(parsed.get<std::string>()).second) {
      const auto line = 1 + std::count(json.begin(), json.begin() + text.tellg(), '\n');
      throw InvalidJson(fmt::format("{} is there twice (line {})", parsed.dump(), line));
    }
    return true;
  };
  std::ignore = Json::parse(text, check, true, true);
}

void ReadJson(std::string_view json, const Form& form, void* value, UnknownMembers unknown) {
  try {
    if (unknown == UnknownMembers::Refuse) CheckForDuplicates(json);
    JsonReader(unknown).Read(form, value, Json::parse(json, nullptr, true, true));
  } catch (const Json::exception& e) {
    throw InvalidJson(e.what());
  }
}

}  // namespace kelpo
