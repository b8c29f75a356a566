#include "protocol/ProtoReader.h"

#include <fmt/format.h>

#include <bit>
#include <cstring>

#include "foundation/Utf8.h"

namespace kelpo {
namespace {

template <typename T>
void Set(void* place, T value) {
  *static_cast<T*>(place) = std::move(value);
}

void CheckCount(std::size_t expected, std::size_t count, std::string_view entity) {
  if (count != expected) {
    throw InvalidData(
        fmt::format("Expected {} items, got {} while reading entity '{}'", expected, count, entity));
  }
}

}  // namespace

void ProtoReader::Read(const Form& form, void* value) {
  switch (form.kind) {
    case Form::Kind::Int:
      return Set(value, Read4ByteSignedInteger());
    case Form::Kind::Long:
      return Set(value, Read8ByteSignedInteger());
    case Form::Kind::Byte:
      return Set(value, Read1ByteUnsignedInteger());
    case Form::Kind::Bool:
      return Set(value, ReadBoolean());
    case Form::Kind::Float:
      return Set(value, ReadFloat32());
    case Form::Kind::Double:
      return Set(value, ReadFloat64());
    case Form::Kind::DateTime:
      return Set(value, ReadDateTime());
    case Form::Kind::TimeSpan:
      return Set(value, ReadTimeSpan());
    case Form::Kind::String:
    case Form::Kind::Secret:
      return Set(value, ReadString());
    case Form::Kind::Bytes:
      return Set(value, ReadBin());
    case Form::Kind::Enumeration:
      return SetNumber(
          form, value,
          form.item->kind == Form::Kind::Byte ? Read1ByteUnsignedInteger() : Read4ByteSignedInteger());
    case Form::Kind::Optional:
    case Form::Kind::List:
    case Form::Kind::Map:
      return ReadItems(form, value);
    case Form::Kind::Decimal:  // a record without members
    case Form::Kind::Record: {
      const Collection header = ReadCollectionHeader();
      CheckCount(form.members.size(), header.count, form.name);
      if (header.isMap) throw InvalidData("Map serialization type is not supported");
      break;
    }
    case Form::Kind::Entry:
      break;
  }
  for (const auto& member : form.members) Read(*member.form, member.In(value));
}

void ProtoReader::ReadItems(const Form& form, void* holder) {
  const bool isPresent = !TestIsNull();
  form.holder->clear(holder, isPresent);
  if (!isPresent) return;
  if (form.kind == Form::Kind::Optional) return Read(*form.item, form.holder->append(holder));

  const Collection header = ReadCollectionHeader();
  const bool isMap = form.kind == Form::Kind::Map;
  if (header.isMap != isMap) {
    throw InvalidData(
        fmt::format("Expected {} collection while reading entity '{}'", isMap ? "Map" : "Array", form.name));
  }
  form.holder->reserve(holder, header.count, _data.size() - _position);
  for (std::size_t i = 0; i < header.count; ++i) Read(*form.item, form.holder->append(holder));
  if (isMap && HasRepeatedKey(form, holder)) {
    throw InvalidData(fmt::format("Repeated key while reading entity '{}'", form.name));
  }
}

std::int64_t ProtoReader::Read8ByteSignedInteger() {
  const Header header = ReadCode();
  switch (header.code) {
    case Code::UnsignedInt64:
    case Code::SignedInt64:
      return static_cast<std::int64_t>(ReadNumber(8));
    case Code::UnsignedInt32:
      return static_cast<std::int64_t>(ReadNumber(4));
    default:
      return ReadSmallInteger(header);
  }
}

std::int32_t ProtoReader::Read4ByteSignedInteger() {
  const Header header = ReadCode();
  if (header.code == Code::UnsignedInt32) return static_cast<std::int32_t>(ReadNumber(4));
  return ReadSmallInteger(header);
}

std::int32_t ProtoReader::ReadSmallInteger(Header header) {
  switch (header.code) {
    case Code::FixPositive:
      return header.number;
    case Code::FixNegative:
      return static_cast<std::int8_t>(header.number);
    case Code::UnsignedInt8:
      return static_cast<std::uint8_t>(ReadNumber(1));
    case Code::UnsignedInt16:
      return static_cast<std::uint16_t>(ReadNumber(2));
    case Code::SignedInt8:
      return static_cast<std::int8_t>(ReadNumber(1));
    case Code::SignedInt16:
      return static_cast<std::int16_t>(ReadNumber(2));
    case Code::SignedInt32:
      return static_cast<std::int32_t>(ReadNumber(4));
    default:
      Fail(header);
  }
}

std::uint8_t ProtoReader::Read1ByteUnsignedInteger() {
  const Header header = ReadCode();
  if (header.code == Code::FixPositive) return header.number;
  if (header.code == Code::UnsignedInt8) return static_cast<std::uint8_t>(ReadNumber(1));
  Fail(header);
}

float ProtoReader::ReadFloat32() {
  const Header header = ReadCode();
  if (header.code != Code::Float32) Fail(header);
  return std::bit_cast<float>(static_cast<std::uint32_t>(ReadNumber(4)));
}

double ProtoReader::ReadFloat64() {
  const Header header = ReadCode();
  if (header.code != Code::Float64) Fail(header);
  return std::bit_cast<double>(ReadNumber(8));
}

bool ProtoReader::ReadBoolean() {
  const Header header = ReadCode();
  if (header.code != Code::TrueValue && header.code != Code::FalseValue) Fail(header);
  return header.code == Code::TrueValue;
}

DateTime ProtoReader::ReadDateTime() {
  const TimeSpan sinceStart{ReadTicks(ExtendedTypeCode::DateTime, "DateTime")};
  if (sinceStart < TimeSpan::zero() || sinceStart > LastDateTime.time_since_epoch()) {
    throw InvalidData(fmt::format("{} ticks are not a valid date", sinceStart.count()));
  }
  return DateTime{sinceStart};
}

TimeSpan ProtoReader::ReadTimeSpan() { return TimeSpan{ReadTicks(ExtendedTypeCode::TimeSpan, "TimeSpan")}; }

std::int64_t ProtoReader::ReadTicks(ExtendedTypeCode type, const char* name) {
  std::size_t length = 0;
  const std::uint8_t code = ReadExtendedTypeCode(length);
  if (code != static_cast<std::uint8_t>(type)) {
    throw InvalidData(fmt::format("Got unexpected extended type code {} for '{}'", code, name));
  }
  if (length != 8) {
    throw InvalidData(fmt::format("Got unexpected extended type length {} for '{}'", length, name));
  }
  return static_cast<std::int64_t>(ReadNumber(8));
}

String ProtoReader::ReadString() {
  const Header header = ReadCode();
  if (header.code == Code::NilValue) return std::nullopt;
  const auto bytes = ReadBytes(header.code == Code::FixStr ? header.number : ReadLength(header, Code::Str8));
  return ToValidUtf8(std::string(bytes.begin(), bytes.end()));
}

Bytes ProtoReader::ReadBin() {
  const Header header = ReadCode();
  if (header.code == Code::NilValue) return std::nullopt;
  const auto bytes = ReadBytes(header.code == Code::Str32 ? ReadNumber(4) : ReadLength(header, Code::Bin8));
  return Bytes(bytes.begin(), bytes.end());
}

std::uint8_t ProtoReader::ReadExtendedTypeCode(std::size_t& length) {
  const Header header = ReadCode();
  const bool isFixed = header.code >= Code::FixExt1 && header.code <= Code::FixExt16;
  length = isFixed ? 1 << (static_cast<int>(header.code) - static_cast<int>(Code::FixExt1))
                   : ReadLength(header, Code::Ext8);
  return static_cast<std::uint8_t>(ReadNumber(1));
}

ProtoReader::Collection ProtoReader::ReadCollectionHeader() {
  const Header header = ReadCode();
  switch (header.code) {
    case Code::FixArray:
      return {header.number, false};
    case Code::Array16:
      return {ReadNumber(2), false};
    case Code::Array32:
      return {ReadNumber(4), false};
    case Code::FixMap:
      return {header.number, true};
    case Code::Map16:
      return {ReadNumber(2), true};
    case Code::Map32:
      return {ReadNumber(4), true};
    default:
      Fail(header);
  }
}

bool ProtoReader::TestIsNull() {
  const std::size_t start = _position;
  const Header header = ReadCode();
  if (header.code == Code::Eof || header.code == Code::Unknown) Fail(header);
  if (header.code == Code::NilValue) return true;
  _position = start;
  return false;
}

ProtoReader::Header ProtoReader::ReadCode() {
  if (_position == _data.size()) return {Code::Eof};
  const std::uint8_t byte = _data[_position++];
  if (byte < 0x80) return {Code::FixPositive, byte};
  if (byte < 0x90) return {Code::FixMap, static_cast<std::uint8_t>(byte & 0x0F)};
  if (byte < 0xA0) return {Code::FixArray, static_cast<std::uint8_t>(byte & 0x0F)};
  if (byte < 0xC0) return {Code::FixStr, static_cast<std::uint8_t>(byte & 0x1F)};
  if (byte == 0xC1) return {Code::Unknown};
  if (byte < 0xE0) return {static_cast<Code>(byte)};
  return {Code::FixNegative, byte};
}

std::span<const std::uint8_t> ProtoReader::ReadBytes(std::size_t size) {
  if (size > _data.size() - _position) {
    throw InvalidData(fmt::format("Unexpected end of stream at position {}", _data.size()));
  }
  const auto bytes = _data.subspan(_position, size);
  _position += size;
  return bytes;
}

std::uint64_t ProtoReader::ReadNumber(int size) {
  std::uint64_t number = 0;
  for (const std::uint8_t byte : ReadBytes(size)) number = number << 8 | byte;
  return number;
}

std::size_t ProtoReader::ReadLength(Header header, Code code8) {
  const int step = static_cast<int>(header.code) - static_cast<int>(code8);
  if (step < 0 || step > 2) Fail(header);
  return ReadNumber(1 << step);
}

void ProtoReader::Fail(Header header) const {
  throw InvalidData(fmt::format("Unexpected code {:#x} at {}", static_cast<int>(header.code), _position));
}

}  // namespace kelpo
