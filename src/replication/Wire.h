#pragma once

#include <algorithm>
#include <limits>
#include <optional>
#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

#include "entities/Entity.h"
#include "entities/NetId.h"
#include "foundation/FixedVector2.h"
#include "foundation/IntegerInterval.h"
#include "foundation/Polygon.h"
#include "foundation/Rect.h"
#include "foundation/TimeSpan.h"
#include "foundation/TypeName.h"
#include "protocol/Record.h"
#include "replication/ReplicaReader.h"
#include "replication/ReplicaWriter.h"

namespace kelpo {

// How each C++ type is sent between match worlds: `Write` and `Read` its plain value. A record lists its
// members once, at its end (protocol/Record.h); an enumeration is sent as its number.
template <typename T>
struct Wire;

template <typename T>
void WritePlain(ReplicaWriter& to, const T& value) {
  Wire<T>::Write(to, value);
}
template <typename T>
T ReadPlain(ReplicaReader& from) {
  return Wire<T>::Read(from);
}

template <typename T>
  requires std::is_integral_v<T> || std::is_enum_v<T>
struct Wire<T> {
  static void Write(ReplicaWriter& to, T value) { to.Pack.WriteInt(std::int64_t(value)); }
  static T Read(ReplicaReader& from) {
    if constexpr (std::is_enum_v<T>) {
      return T(from.Pack.ReadInt<std::underlying_type_t<T>>());
    } else {
      return from.Pack.ReadInt<T>();
    }
  }
};

template <>
struct Wire<bool> {
  static void Write(ReplicaWriter& to, bool value) { to.Pack.WriteBool(value); }
  static bool Read(ReplicaReader& from) { return from.Pack.ReadBool(); }
};

template <>
struct Wire<float> {
  static void Write(ReplicaWriter& to, float value) { to.Pack.WriteFloat(value); }
  static float Read(ReplicaReader& from) { return from.Pack.ReadFloat(); }
};

template <>
struct Wire<std::string> {
  static void Write(ReplicaWriter& to, const std::string& text) { to.Pack.WriteText(text); }
  static std::string Read(ReplicaReader& from) { return from.Pack.TryReadNil() ? "" : from.Pack.ReadText(); }
};

// Whole milliseconds, in 32 bits. Times of more than 24 days are cut to that.
template <>
struct Wire<TimeSpan> {
  using Ms = std::chrono::duration<std::int64_t, std::milli>;
  static void Write(ReplicaWriter& to, TimeSpan time) {
    using Limits = std::numeric_limits<std::int32_t>;
    const std::int64_t ms = std::chrono::duration_cast<Ms>(time).count();
    to.Pack.WriteInt(std::clamp<std::int64_t>(ms, Limits::min(), Limits::max()));
  }
  static TimeSpan Read(ReplicaReader& from) { return Ms(from.Pack.ReadInt()); }
};

template <>
struct Wire<NetId> {
  static void Write(ReplicaWriter& to, NetId id) {
    id == NetId{} ? to.Pack.WriteNil() : to.Pack.WriteInt(id.Id);  // 0 is sent as nil
  }
  static NetId Read(ReplicaReader& from) { return {from.Pack.TryReadNil() ? 0 : from.Pack.ReadInt()}; }
};

// Write and read a member or an item. An entity gets a header, so that it can be null or a reference to an
// earlier one. Everything else is written plainly.
template <typename T>
void WriteMember(ReplicaWriter& to, const T& value) {
  if constexpr (std::is_pointer_v<T>) {
    to.WriteEntity(value);
  } else {
    WritePlain(to, value);
  }
}
template <typename T>
T ReadMember(ReplicaReader& from) {
  if constexpr (std::is_pointer_v<T>) {
    Entity* const entity = from.ReadEntity();
    T typed = dynamic_cast<T>(entity);
    if (typed == nullptr && entity != nullptr) throw BadPacket("An entity has another class than expected");
    return typed;
  } else {
    return ReadPlain<T>(from);
  }
}

template <typename T>
struct Wire<std::vector<T>> {
  static void Write(ReplicaWriter& to, const std::vector<T>& items) {
    to.Pack.WriteArray(items.size());
    for (const T& item : items) WriteMember(to, item);
  }
  static std::vector<T> Read(ReplicaReader& from) {
    std::vector<T> items;
    if (from.Pack.TryReadNil()) return items;
    for (std::size_t count = from.Pack.ReadArray(); count > 0; --count) items.push_back(ReadMember<T>(from));
    return items;
  }
};

// Reads an array's items into the targets. Targets without an item keep their values; more items are skipped.
template <typename TRead, typename... T>
void ReadItems(ReplicaReader& from, TRead read, T&... targets) {
  std::size_t left = from.Pack.ReadArray();
  ((left > 0 ? (read(targets), void(--left)) : void()), ...);
  for (; left > 0; --left) from.Pack.Skip();
}

// The items of a tuple are written plainly, entities with all their members.
template <typename... T>
struct Wire<std::tuple<T...>> {
  static void Write(ReplicaWriter& to, const std::tuple<T...>& tuple) {
    to.Pack.WriteArray(sizeof...(T));
    std::apply([&](const T&... items) { (WritePlain(to, items), ...); }, tuple);
  }
  static std::tuple<T...> Read(ReplicaReader& from) {
    std::tuple<T...> tuple;
    const auto read = [&]<typename TItem>(TItem& item) { item = ReadPlain<TItem>(from); };
    std::apply([&](T&... items) { ReadItems(from, read, items...); }, tuple);
    return tuple;
  }
};

// An optional record is sent as an object with a type id, or as nil.
template <Record T>
struct Wire<std::optional<T>> {
  static void Write(ReplicaWriter& to, const std::optional<T>& record) {
    record.has_value() ? to.WriteValue(Value(*record)) : to.Pack.WriteNil();
  }
  static std::optional<T> Read(ReplicaReader& from) {
    const Value value = from.ReadValue();
    return value.IsEmpty() ? std::nullopt : std::optional<T>(value.As<T>());
  }
};

template <std::derived_from<Entity> T>
struct Wire<T*> {
  static void Write(ReplicaWriter& to, const T* entity) { to.WriteState(entity); }
  static T* Read(ReplicaReader& from) { return static_cast<T*>(from.ReadState(Metatype::Get<T>())); }
};

// A type with several parts is sent as an array of them. VisitParts passes a value's parts to `visit`.
template <typename TVisit>
void VisitParts(Vector2& value, TVisit visit) {
  visit(value.x, value.y);
}
template <typename TVisit>
void VisitParts(Rect& value, TVisit visit) {
  visit(value.x, value.y, value.width, value.height);
}
template <typename TVisit>
void VisitParts(FixedVector2& value, TVisit visit) {
  visit(value.X, value.Y);
}
template <typename TVisit>
void VisitParts(IntegerInterval& value, TVisit visit) {
  visit(value.Min, value.Max);
}
template <typename TVisit>
void VisitParts(Polygon& value, TVisit visit) {
  visit(value.Points);
}
template <Record T, typename TVisit>
void VisitParts(T& record, TVisit visit) {
  const auto list = [&](const char*, const char*, auto&... members) { visit(members...); };
  record.ListMembers(list);
}

template <typename T>
  requires requires(T& value) { VisitParts(value, [](auto&...) {}); }
struct Wire<T> {
  static void Write(ReplicaWriter& to, const T& value) {
    VisitParts(const_cast<T&>(value), [&](const auto&... parts) {
      to.Pack.WriteArray(sizeof...(parts));
      (WriteMember(to, parts), ...);
    });
  }
  static T Read(ReplicaReader& from) {
    T value{};
    Populate(from, value);
    return value;
  }
  // Reads into an existing value. Missing parts keep their values.
  static void Populate(ReplicaReader& from, T& value) {
    if (from.Pack.TryReadNil()) {
      constexpr bool isNamed = std::is_same_v<T, Vector2> || std::is_same_v<T, Rect>;
      throw BadPacket(isNamed ? GetReadableName(TypeOf<T>()) + " cannot be null"
                              : "typecode is null, struct not supported");
    }
    const auto read = [&]<typename TPart>(TPart& part) { part = ReadMember<TPart>(from); };
    VisitParts(value, [&](auto&... parts) { ReadItems(from, read, parts...); });
  }
};

}  // namespace kelpo
