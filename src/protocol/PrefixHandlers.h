#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace kelpo {

// Writes and checks one field of a frame's prefix.
class IPrefixHandler {
 public:
  virtual ~IPrefixHandler() = default;

  virtual std::size_t PrefixLength() const = 0;
  virtual void SetPrefix(std::span<std::uint8_t> prefix, std::span<const std::uint8_t> payload) const = 0;
  // Throws InvalidData when the bytes don't fit the payload.
  virtual void ValidatePrefix(std::span<const std::uint8_t> prefix,
                              std::span<const std::uint8_t> payload) const = 0;

  // Exactly one handler of a prefix returns true here. It knows the length of the payload.
  virtual bool IsPayloadLengthProvider() const { return false; }
  virtual std::size_t GetPayloadLength(std::span<const std::uint8_t> /*prefix*/) const { return 0; }
};

// A fixed text at the start of every frame.
class MagicPrefixHandler final : public IPrefixHandler {
 public:
  explicit MagicPrefixHandler(std::string_view code) : _code(code) {}

  std::size_t PrefixLength() const override { return _code.size(); }
  void SetPrefix(std::span<std::uint8_t> prefix, std::span<const std::uint8_t> payload) const override;
  void ValidatePrefix(std::span<const std::uint8_t> prefix,
                      std::span<const std::uint8_t> payload) const override;

 private:
  std::string _code;
};

// The payload's length in 3 bytes, low byte first.
class LeBytesPrefixHandler final : public IPrefixHandler {
 public:
  static constexpr std::size_t MaxLength = 0xFFFFFF;

  std::size_t PrefixLength() const override { return 3; }
  void SetPrefix(std::span<std::uint8_t> prefix, std::span<const std::uint8_t> payload) const override;
  void ValidatePrefix(std::span<const std::uint8_t>, std::span<const std::uint8_t>) const override {}
  bool IsPayloadLengthProvider() const override { return true; }
  std::size_t GetPayloadLength(std::span<const std::uint8_t> prefix) const override;
};

// The payload's Adler-32 in 4 bytes, low byte first.
class ChecksumPrefixHandler final : public IPrefixHandler {
 public:
  std::size_t PrefixLength() const override { return 4; }
  void SetPrefix(std::span<std::uint8_t> prefix, std::span<const std::uint8_t> payload) const override;
  void ValidatePrefix(std::span<const std::uint8_t> prefix,
                      std::span<const std::uint8_t> payload) const override;
};

}  // namespace kelpo
