#include "protocol/PrettyPrint.h"

#include <fmt/format.h>

namespace kelpo {
namespace {

std::string PrintItems(const Form& form, const void* holder) {
  std::string items;
  for (std::size_t i = 0; i < form.holder->count(holder); ++i) {
    if (i > 0) items += ',';
    items += PrettyPrint(*form.item, form.holder->at(holder, i));
  }
  return items;
}

std::string PrintMembers(const Form& record, const void* value) {
  std::string members;
  for (const auto& member : record.members) {
    if (!members.empty()) members += ',';
    members += fmt::format("{} : {}", member.name, PrettyPrint(*member.form, member.In(value)));
  }
  return members;
}

}  // namespace

std::string PrettyPrint(const Form& form, const void* value) {
  if (form.holder != nullptr && form.holder->isAbsent(value)) return "<null>";
  switch (form.kind) {
    case Form::Kind::Int:
      return fmt::to_string(Form::As<std::int32_t>(value));
    case Form::Kind::Long:
      return fmt::to_string(Form::As<std::int64_t>(value));
    case Form::Kind::Byte:
      return fmt::to_string(Form::As<std::uint8_t>(value));
    case Form::Kind::Bool:
      return Form::As<bool>(value) ? "True" : "False";
    case Form::Kind::Float:
      return fmt::to_string(Form::As<float>(value));
    case Form::Kind::Double:
      return fmt::to_string(Form::As<double>(value));
    case Form::Kind::Decimal:
      return fmt::to_string(Form::As<Decimal>(value).Value);
    case Form::Kind::DateTime:
      return ToText(Form::As<DateTime>(value));
    case Form::Kind::TimeSpan:
      return ToText(Form::As<TimeSpan>(value));
    case Form::Kind::String:
      return Form::As<String>(value).IsAbsent() ? "<null>"
                                                : fmt::format("\"{}\"", Form::As<std::string>(value));
    case Form::Kind::Secret:
      return Form::As<Secret>(value).IsAbsent() ? "<null>" : Secret::Mask;
    case Form::Kind::Bytes:
      return Form::As<Bytes>(value).IsAbsent() ? "<null>"
                                               : fmt::format("[{}]", fmt::join(Form::As<Bytes>(value), ","));
    case Form::Kind::Enumeration:
      return NameOf(form, NumberOf(form, value));
    case Form::Kind::Optional:
      return PrintItems(form, value);
    case Form::Kind::List:
      return fmt::format("[{}]", PrintItems(form, value));
    case Form::Kind::Map:
      return fmt::format("{{ {} }}", PrintItems(form, value));
    case Form::Kind::Entry:
      return fmt::format("{} : {}", PrettyPrint(*form.members[0].form, form.members[0].In(value)),
                         PrettyPrint(*form.members[1].form, form.members[1].In(value)));
    case Form::Kind::Record:
      break;
  }
  return fmt::format("{} {{ {} }}", form.ShortName(), PrintMembers(form, value));
}

}  // namespace kelpo
