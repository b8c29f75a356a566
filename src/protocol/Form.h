#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "protocol/Record.h"

namespace kelpo {

// Describes a C++ type at run time. The codec, the comparison, JSON and the printer work on forms, and so are
// plain functions; only FormOf, which finds the form of a type, needs templates.
struct Form {
  enum class Kind {
    Int,
    Long,
    Byte,
    Bool,
    Float,
    Double,
    Decimal,
    DateTime,
    TimeSpan,
    String,
    Secret,
    Bytes,
    Enumeration,
    Record,
    Optional,
    List,
    Map,
    Entry,  // a map's key and value; encoded without a header of its own
  };

  struct Member {
    std::string_view name;
    const Form* form;
    std::size_t offset;

    const void* In(const void* record) const { return static_cast<const std::byte*>(record) + offset; }
    void* In(void* record) const { return static_cast<std::byte*>(record) + offset; }
  };

  // Access to the items of an optional, list or map. An optional counts as a list of at most one item.
  struct Holder {
    bool (*isAbsent)(const void* holder);
    void (*clear)(void* holder, bool isPresent);
    void (*reserve)(void* holder, std::size_t count, std::size_t maxBytes);
    std::size_t (*count)(const void* holder);
    const void* (*at)(const void* holder, std::size_t index);
    void* (*append)(void* holder);
  };

  Form(Kind formKind, std::string fullName, const Form* itemForm = nullptr, const Holder* access = nullptr);
  Form(Form&&) noexcept;
  ~Form();

  Kind kind;
  std::string name;                     // as shown in error messages
  const Form* item;                     // the form of the items, or of an enumeration's number
  const Holder* holder;                 // for an optional, list or map
  std::vector<Member> members;          // of a record or entry
  std::vector<Enumerator> enumerators;  // of an enumeration

  template <typename T>
  static const T& As(const void* value) {
    return *static_cast<const T*>(value);
  }

  std::string_view ShortName() const { return std::string_view{name}.substr(name.rfind('.') + 1); }
};

// Returns the form of a type, which is created at the first call.
template <typename T>
const Form& FormOf();

// Compares only those members of records that RECORD lists. NaN equals NaN.
bool Equal(const Form& form, const void* a, const void* b);

template <Record T>
bool operator==(const T& a, const T& b) {
  return Equal(FormOf<T>(), &a, &b);
}

// The name of an enumeration's value, or its number if it has no name.
std::string NameOf(const Form& enumeration, std::int32_t number);

template <typename T>
  requires std::is_enum_v<T>
std::string NameOf(T value) {
  return NameOf(FormOf<T>(), static_cast<std::int32_t>(value));
}

// For functions that work on forms: read and write an enumeration's value as a number, and tell whether a map
// contains a key twice.
std::int32_t NumberOf(const Form& enumeration, const void* value);
void SetNumber(const Form& enumeration, void* value, std::int32_t number);
bool HasRepeatedKey(const Form& map, const void* holder);

// The rest of this file implements FormOf, with one overload of Describe for each kind of type.

template <typename T>
using TypeTag = std::type_identity<T>;

Form Describe(TypeTag<std::int32_t>);
Form Describe(TypeTag<std::int64_t>);
Form Describe(TypeTag<std::uint8_t>);
Form Describe(TypeTag<bool>);
Form Describe(TypeTag<float>);
Form Describe(TypeTag<double>);
Form Describe(TypeTag<Decimal>);
Form Describe(TypeTag<DateTime>);
Form Describe(TypeTag<TimeSpan>);
Form Describe(TypeTag<String>);
Form Describe(TypeTag<Secret>);
Form Describe(TypeTag<Bytes>);

Form DescribeEnumeration(EnumerationText text, const Form& number);

template <typename T>
  requires std::is_enum_v<T>
Form Describe(TypeTag<T>) {
  return DescribeEnumeration(TextOfEnumeration(T{}), FormOf<std::underlying_type_t<T>>());
}

// Builds the form of a record from its name and the members of a sample object, whose offsets it notes.
class MemberList {
 public:
  MemberList(Form::Kind kind, const void* sample);

  template <typename... T>
  void operator()(const char* name, const char* names, const T&... members) {
    AddMembers(name, names, {{&members, &FormOf<T>}...});
  }

  Form ReleaseForm() { return std::move(_form); }

 private:
  struct MemberType {
    const void* member;
    const Form& (*form)();
  };
  void AddMembers(const char* name, std::string_view names, std::initializer_list<MemberType> members);

  Form _form;
  const std::byte* _sample;
};

template <Record T>
Form Describe(TypeTag<T>) {
  T sample;
  MemberList members(Form::Kind::Record, &sample);
  sample.ListMembers(members);
  return members.ReleaseForm();
}

template <typename T>
struct OptionalHolder {
  static const T& In(const void* holder) { return *static_cast<const T*>(holder); }
  static T& In(void* holder) { return *static_cast<T*>(holder); }

  static bool IsAbsent(const void* holder) { return !In(holder).has_value(); }
  static void Clear(void* holder, bool) { In(holder).reset(); }
  static void Reserve(void*, std::size_t, std::size_t) {}
  static std::size_t Count(const void* holder) { return In(holder).has_value(); }
  static const void* At(const void* holder, std::size_t) { return &*In(holder); }
  static void* Append(void* holder) { return &*(In(holder) = typename T::value_type()); }

  static constexpr Form::Holder Access{IsAbsent, Clear, Reserve, Count, At, Append};
};

template <typename T>
struct ListHolder {
  static const T& In(const void* holder) { return *static_cast<const T*>(holder); }
  static T& In(void* holder) { return *static_cast<T*>(holder); }

  static bool IsAbsent(const void* holder) { return In(holder).IsAbsent(); }
  static void Clear(void* holder, bool isPresent) { In(holder) = isPresent ? T(Empty) : T(); }
  static void Reserve(void* holder, std::size_t count, std::size_t maxBytes) {
    In(holder).reserve(std::min(count, maxBytes / sizeof(typename T::value_type)));
  }
  static std::size_t Count(const void* holder) { return In(holder).size(); }
  static const void* At(const void* holder, std::size_t index) { return In(holder).data() + index; }
  static void* Append(void* holder) { return &In(holder).emplace_back(); }

  static constexpr Form::Holder Access{IsAbsent, Clear, Reserve, Count, At, Append};
};

Form DescribeOptional(const Form& item, const Form::Holder& holder);
Form DescribeList(const Form& item, const Form::Holder& holder);
Form DescribeArray(const Form& item, const Form::Holder& holder);
Form DescribeMap(const Form& entry, const Form::Holder& holder);

template <typename T>
Form Describe(TypeTag<Optional<T>>) {
  return DescribeOptional(FormOf<T>(), OptionalHolder<Optional<T>>::Access);
}

template <typename T>
Form Describe(TypeTag<List<T>>) {
  return DescribeList(FormOf<T>(), ListHolder<List<T>>::Access);
}

template <typename T>
Form Describe(TypeTag<Array<T>>) {
  return DescribeArray(FormOf<T>(), ListHolder<Array<T>>::Access);
}

template <typename Key, typename T>
Form Describe(TypeTag<std::pair<Key, T>>) {
  const std::pair<Key, T> sample;
  MemberList members(Form::Kind::Entry, &sample);
  members("", "Key, Value", sample.first, sample.second);
  return members.ReleaseForm();
}

template <typename Key, typename T>
Form Describe(TypeTag<Map<Key, T>>) {
  static_assert(std::is_same_v<Key, String> || sizeof(Key) <= 4,
                "HasRepeatedKey knows texts and small numbers");
  return DescribeMap(FormOf<std::pair<Key, T>>(), ListHolder<Map<Key, T>>::Access);
}

template <typename T>
const Form& FormOf() {
  static const Form form = Describe(TypeTag<T>{});
  return form;
}

}  // namespace kelpo
