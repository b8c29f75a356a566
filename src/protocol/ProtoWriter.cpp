#include "protocol/ProtoWriter.h"

#include <algorithm>
#include <array>
#include <bit>

namespace kelpo {
namespace {

template <typename Small>
bool FitsIn(std::int64_t value) {
  return value == static_cast<Small>(value);
}

}  // namespace

void ProtoWriter::Write(const Form& form, const void* value) {
  switch (form.kind) {
    case Form::Kind::Int:
      return Write(Form::As<std::int32_t>(value));
    case Form::Kind::Long:
      return Write(Form::As<std::int64_t>(value));
    case Form::Kind::Byte:
      return Write(Form::As<std::uint8_t>(value));
    case Form::Kind::Bool:
      return Write(Form::As<bool>(value));
    case Form::Kind::Float:
      return Write(Form::As<float>(value));
    case Form::Kind::Double:
      return Write(Form::As<double>(value));
    case Form::Kind::DateTime:
      return Write(Form::As<DateTime>(value));
    case Form::Kind::TimeSpan:
      return Write(Form::As<TimeSpan>(value));
    case Form::Kind::String:
    case Form::Kind::Secret:
      return Write(Form::As<String>(value));
    case Form::Kind::Bytes:
      return Write(Form::As<Bytes>(value));
    case Form::Kind::Optional:
    case Form::Kind::List:
    case Form::Kind::Map:
      return WriteItems(form, value);
    case Form::Kind::Enumeration: {
      const std::int32_t number = NumberOf(form, value);
      return form.item->kind == Form::Kind::Byte ? Write(static_cast<std::uint8_t>(number)) : Write(number);
    }
    case Form::Kind::Decimal:  // a record without members
    case Form::Kind::Record:
      WriteArrayHeader(form.members.size());
      break;
    case Form::Kind::Entry:
      break;
  }
  for (const auto& member : form.members) Write(*member.form, member.In(value));
}

void ProtoWriter::WriteItems(const Form& form, const void* holder) {
  if (form.holder->isAbsent(holder)) return WriteNull();
  const std::size_t count = form.holder->count(holder);
  if (form.kind == Form::Kind::List) WriteArrayHeader(count);
  if (form.kind == Form::Kind::Map) WriteMapHeader(count);
  for (std::size_t i = 0; i < count; ++i) Write(*form.item, form.holder->at(holder, i));
}

void ProtoWriter::Write(std::int32_t value) {
  if (value >= -32 && value <= 127) {
    Put(value, 1);
  } else if (FitsIn<std::int8_t>(value)) {
    Put(Code::SignedInt8);
    Put(value, 1);
  } else if (FitsIn<std::int16_t>(value)) {
    Put(Code::SignedInt16);
    Put(value, 2);
  } else {
    Put(Code::SignedInt32);
    Put(value, 4);
  }
}

void ProtoWriter::Write(std::int64_t value) {
  if (FitsIn<std::int32_t>(value)) return Write(static_cast<std::int32_t>(value));
  Put(Code::SignedInt64);
  Put(value, 8);
}

void ProtoWriter::Write(std::uint8_t value) {
  if (value > 127) Put(Code::UnsignedInt8);
  Put(value, 1);
}

void ProtoWriter::Write(bool value) { Put(value ? Code::TrueValue : Code::FalseValue); }

void ProtoWriter::Write(float value) {
  Put(Code::Float32);
  Put(std::bit_cast<std::uint32_t>(value), 4);
}

void ProtoWriter::Write(double value) {
  Put(Code::Float64);
  Put(std::bit_cast<std::uint64_t>(value), 8);
}

void ProtoWriter::Write(DateTime value) {
  WriteExtendedTypeHeader(ExtendedTypeCode::DateTime, 8);
  Put(value.time_since_epoch().count(), 8);
}

void ProtoWriter::Write(TimeSpan value) {
  WriteExtendedTypeHeader(ExtendedTypeCode::TimeSpan, 8);
  Put(value.count(), 8);
}

void ProtoWriter::Write(const String& text) {
  if (text.IsAbsent()) return WriteNull();
  if (text.size() <= 31) {
    Put(static_cast<std::uint8_t>(Code::FixStr) | text.size(), 1);
  } else {
    PutLength(text.size(), Code::Str8, Code::Str16, Code::Str32);
  }
  _buffer.insert(_buffer.end(), text.begin(), text.end());
}

void ProtoWriter::Write(const Bytes& bytes) {
  if (bytes.IsAbsent()) return WriteNull();
  PutLength(bytes.size(), Code::Bin8, Code::Bin16, Code::Bin32);
  _buffer.insert(_buffer.end(), bytes.begin(), bytes.end());
}

void ProtoWriter::WriteNull() { Put(Code::NilValue); }

void ProtoWriter::WriteArrayHeader(std::size_t count) {
  PutCount(count, Code::FixArray, Code::Array16, Code::Array32);
}

void ProtoWriter::WriteMapHeader(std::size_t count) {
  PutCount(count, Code::FixMap, Code::Map16, Code::Map32);
}

void ProtoWriter::WriteExtendedTypeHeader(ExtendedTypeCode type, std::size_t length) {
  switch (length) {
    case 1:
      Put(Code::FixExt1);
      break;
    case 2:
      Put(Code::FixExt2);
      break;
    case 4:
      Put(Code::FixExt4);
      break;
    case 8:
      Put(Code::FixExt8);
      break;
    case 16:
      Put(Code::FixExt16);
      break;
    default:
      PutLength(length, Code::Ext8, Code::Ext16, Code::Ext32);
  }
  Put(static_cast<std::uint64_t>(type), 1);
}

void ProtoWriter::EndExtendedType(std::size_t start, ExtendedTypeCode type) {
  // The header's size depends on the content's, so it is written behind the content and then moved before it.
  const std::size_t length = _buffer.size() - start;
  WriteExtendedTypeHeader(type, length);
  const std::size_t headerLength = _buffer.size() - start - length;
  std::array<std::uint8_t, 6> header{};
  std::uint8_t* content = _buffer.data() + start;
  std::copy_n(content + length, headerLength, header.begin());
  std::copy_backward(content, content + length, content + length + headerLength);
  std::copy_n(header.begin(), headerLength, content);
}

void ProtoWriter::Put(std::uint64_t number, int size) {
  std::array<std::uint8_t, 8> bytes{};
  for (int i = size; i-- > 0; number >>= 8) bytes[i] = static_cast<std::uint8_t>(number);
  _buffer.insert(_buffer.end(), bytes.begin(), bytes.begin() + size);
}

void ProtoWriter::PutLength(std::size_t length, Code code8, Code code16, Code code32) {
  const int size = length <= 0xFF ? 1 : length <= 0xFFFF ? 2 : 4;
  Put(size == 1 ? code8 : size == 2 ? code16 : code32);
  Put(length, size);
}

void ProtoWriter::PutCount(std::size_t count, Code fixed, Code code16, Code code32) {
  if (count <= 15) {
    Put(static_cast<std::uint8_t>(fixed) | count, 1);
  } else {
    Put(count <= 0xFFFF ? code16 : code32);
    Put(count, count <= 0xFFFF ? 2 : 4);
  }
}

}  // namespace kelpo
