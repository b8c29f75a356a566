#include "protocol/Form.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>

#include "foundation/Equality.h"

namespace kelpo {
namespace {

std::size_t SizeOf(const Form& number) {
  const Form::Kind kind = number.kind == Form::Kind::Enumeration ? number.item->kind : number.kind;
  return kind == Form::Kind::Byte ? 1 : 4;
}

template <typename T>
bool EqualAs(const void* a, const void* b) {
  return ExactEqual(*static_cast<const T*>(a), *static_cast<const T*>(b));
}

bool EqualItems(const Form& form, const void* a, const void* b) {
  const auto& holder = *form.holder;
  const std::size_t count = holder.count(a);
  if (holder.isAbsent(a) != holder.isAbsent(b) || count != holder.count(b)) return false;
  for (std::size_t i = 0; i < count; ++i) {
    if (!Equal(*form.item, holder.at(a, i), holder.at(b, i))) return false;
  }
  return true;
}

}  // namespace

Form::Form(Kind formKind, std::string fullName, const Form* itemForm, const Holder* access)
    : kind(formKind), name(std::move(fullName)), item(itemForm), holder(access) {}
Form::Form(Form&&) noexcept = default;
Form::~Form() = default;

Form Describe(TypeTag<std::int32_t>) { return {Form::Kind::Int, "System.Int32"}; }
Form Describe(TypeTag<std::int64_t>) { return {Form::Kind::Long, "System.Int64"}; }
Form Describe(TypeTag<std::uint8_t>) { return {Form::Kind::Byte, "System.Byte"}; }
Form Describe(TypeTag<bool>) { return {Form::Kind::Bool, "System.Boolean"}; }
Form Describe(TypeTag<float>) { return {Form::Kind::Float, "System.Single"}; }
Form Describe(TypeTag<double>) { return {Form::Kind::Double, "System.Double"}; }
Form Describe(TypeTag<Decimal>) { return {Form::Kind::Decimal, "System.Decimal"}; }
Form Describe(TypeTag<DateTime>) { return {Form::Kind::DateTime, "System.DateTime"}; }
Form Describe(TypeTag<TimeSpan>) { return {Form::Kind::TimeSpan, "System.TimeSpan"}; }
Form Describe(TypeTag<String>) { return {Form::Kind::String, "System.String"}; }
Form Describe(TypeTag<Secret>) { return {Form::Kind::Secret, "System.String"}; }
Form Describe(TypeTag<Bytes>) { return {Form::Kind::Bytes, "System.Byte[]"}; }

Form DescribeEnumeration(EnumerationText text, const Form& number) {
  Form form{Form::Kind::Enumeration, text.name, &number};
  form.enumerators = EnumeratorsIn(text);
  return form;
}

Form DescribeOptional(const Form& item, const Form::Holder& holder) {
  return {Form::Kind::Optional, item.name, &item, &holder};
}

Form DescribeList(const Form& item, const Form::Holder& holder) {
  return {Form::Kind::List, fmt::format("System.Collections.Generic.List<{}>", item.name), &item, &holder};
}

Form DescribeArray(const Form& item, const Form::Holder& holder) {
  return {Form::Kind::List, item.name + "[]", &item, &holder};
}

Form DescribeMap(const Form& entry, const Form::Holder& holder) {
  return {Form::Kind::Map,
          fmt::format("System.Collections.Generic.Dictionary<{}, {}>", entry.members[0].form->name,
                      entry.members[1].form->name),
          &entry, &holder};
}

MemberList::MemberList(Form::Kind kind, const void* sample)
    : _form(kind, ""), _sample(static_cast<const std::byte*>(sample)) {}

void MemberList::AddMembers(const char* name, std::string_view names,
                            std::initializer_list<MemberType> members) {
  _form.name = name;
  for (const auto& [member, form] : members) {
    const std::size_t offset = static_cast<const std::byte*>(member) - _sample;
    _form.members.push_back({CutNext(names), &form(), offset});
  }
}

// Uses memcpy, since reading an enumeration through a pointer to an integer is undefined behaviour.
std::int32_t NumberOf(const Form& enumeration, const void* value) {
  std::int32_t number = 0;
  std::memcpy(&number, value, SizeOf(enumeration));
  return number;
}

void SetNumber(const Form& enumeration, void* value, std::int32_t number) {
  std::memcpy(value, &number, SizeOf(enumeration));
}

std::string NameOf(const Form& enumeration, std::int32_t number) {
  for (const auto& enumerator : enumeration.enumerators) {
    if (enumerator.number == number) return std::string(enumerator.name);
  }
  return std::to_string(number);
}

bool HasRepeatedKey(const Form& map, const void* holder) {
  const Form::Member& member = map.item->members[0];
  std::vector<std::pair<std::int64_t, std::string_view>> keys;  // only one of the two is used
  for (std::size_t i = 0; i < map.holder->count(holder); ++i) {
    const void* key = member.In(map.holder->at(holder, i));
    if (member.form->kind == Form::Kind::String) {
      keys.emplace_back(0, *static_cast<const String*>(key));
    } else {
      keys.emplace_back(NumberOf(*member.form, key), "");
    }
  }
  std::sort(keys.begin(), keys.end());
  return std::adjacent_find(keys.begin(), keys.end()) != keys.end();
}

bool Equal(const Form& form, const void* a, const void* b) {
  switch (form.kind) {
    case Form::Kind::Int:
      return EqualAs<std::int32_t>(a, b);
    case Form::Kind::Long:
      return EqualAs<std::int64_t>(a, b);
    case Form::Kind::Byte:
      return EqualAs<std::uint8_t>(a, b);
    case Form::Kind::Bool:
      return EqualAs<bool>(a, b);
    case Form::Kind::Float:
      return EqualAs<float>(a, b);
    case Form::Kind::Double:
      return EqualAs<double>(a, b);
    case Form::Kind::Decimal:
      return EqualAs<Decimal>(a, b);
    case Form::Kind::DateTime:
      return EqualAs<DateTime>(a, b);
    case Form::Kind::TimeSpan:
      return EqualAs<TimeSpan>(a, b);
    case Form::Kind::String:
    case Form::Kind::Secret:
      return EqualAs<String>(a, b);
    case Form::Kind::Bytes:
      return EqualAs<Bytes>(a, b);
    case Form::Kind::Enumeration:
      return NumberOf(form, a) == NumberOf(form, b);
    case Form::Kind::Optional:
    case Form::Kind::List:
    case Form::Kind::Map:
      return EqualItems(form, a, b);
    case Form::Kind::Record:
    case Form::Kind::Entry:
      break;
  }
  for (const auto& member : form.members) {
    if (!Equal(*member.form, member.In(a), member.In(b))) return false;
  }
  return true;
}

}  // namespace kelpo
