#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "protocol/Form.h"
#include "protocol/ProtoCode.h"

namespace kelpo {

// Appends values to a buffer as MessagePack. Integers take the smallest signed encoding; unsigned ones are
// used only for std::uint8_t.
class ProtoWriter {
 public:
  explicit ProtoWriter(std::vector<std::uint8_t>& buffer) : _buffer(buffer) {}

  // Any value that has a form.
  void Write(const Form& form, const void* value);

  void Write(std::int32_t value);
  void Write(std::int64_t value);
  void Write(std::uint8_t value);
  void Write(bool value);
  void Write(float value);
  void Write(double value);
  void Write(DateTime value);
  void Write(TimeSpan value);
  void Write(const String& text);
  void Write(const Bytes& bytes);
  void WriteNull();
  void WriteArrayHeader(std::size_t count);
  void WriteMapHeader(std::size_t count);
  void WriteExtendedTypeHeader(ExtendedTypeCode type, std::size_t length);

  // Everything written between the two calls becomes one extension value. `start` is the result of the first.
  std::size_t BeginExtendedType() const { return _buffer.size(); }
  void EndExtendedType(std::size_t start, ExtendedTypeCode type);

 private:
  void WriteItems(const Form& form, const void* holder);
  void Put(Code code) { _buffer.push_back(static_cast<std::uint8_t>(code)); }
  void Put(std::uint64_t number, int size);
  void PutLength(std::size_t length, Code code8, Code code16, Code code32);
  void PutCount(std::size_t count, Code fixed, Code code16, Code code32);

  std::vector<std::uint8_t>& _buffer;
};

}  // namespace kelpo
