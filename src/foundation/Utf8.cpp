#include "foundation/Utf8.h"

#include <algorithm>

namespace kelpo {
namespace {

bool IsAscii(char byte) { return static_cast<unsigned char>(byte) < 0x80; }

struct Sequence {
  std::size_t length;  // in bytes; of an invalid sequence, only the part that is replaced by one U+FFFD
  bool isValid;
};

// The sequence at the start of a text that isn't empty.
Sequence FirstOf(std::string_view text) {
  const auto at = [&](std::size_t index) { return static_cast<unsigned char>(text[index]); };
  const unsigned char lead = at(0);
  if (lead < 0x80) return {1, true};
  if (lead < 0xC2 || lead > 0xF4) return {1, false};

  // The second byte rules out overlong forms, surrogates and what lies beyond U+10FFFF.
  const unsigned char lowest = lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
  const unsigned char highest = lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
  const std::size_t wanted = lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
  std::size_t length = 1;
  while (length < wanted && length < text.size() && at(length) >= (length == 1 ? lowest : 0x80) &&
         at(length) <= (length == 1 ? highest : 0xBF)) {
    ++length;
  }
  return {length, length == wanted};
}

}  // namespace

std::string ToValidUtf8(std::string text) {
  if (std::all_of(text.begin(), text.end(), IsAscii)) return text;
  std::string valid;
  valid.reserve(text.size());
  for (std::string_view rest = text; !rest.empty();) {
    const Sequence sequence = FirstOf(rest);
    valid += sequence.isValid ? rest.substr(0, sequence.length) : "\xEF\xBF\xBD";
    rest.remove_prefix(sequence.length);
  }
  return valid;
}

std::size_t Utf16Length(std::string_view text) {
  std::size_t length = 0;
  while (!text.empty()) {
    const Sequence sequence = FirstOf(text);
    length += sequence.isValid && sequence.length == 4 ? 2 : 1;
    text.remove_prefix(sequence.length);
  }
  return length;
}

std::u32string ToCharacters(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  while (!text.empty()) {
    const Sequence sequence = FirstOf(text);
    // The first byte of a longer sequence holds 7 - length bits of the character, each other byte 6 bits.
    char32_t character =
        static_cast<unsigned char>(text[0]) & (sequence.length == 1 ? 0x7F : 0x7F >> sequence.length);
    for (const char next : text.substr(1, sequence.length - 1)) character = character << 6 | (next & 0x3F);
    characters.push_back(sequence.isValid ? character : U'\uFFFD');
    text.remove_prefix(sequence.length);
  }
  return characters;
}

std::string ToUtf8(std::u32string_view characters) {
  std::string text;
  text.reserve(characters.size());
  for (const char32_t character : characters) {
    const int more = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    const char32_t lead = more == 0 ? 0 : 0xFF00 >> (more + 1) & 0xFF;  // 110xxxxx, 1110xxxx, 11110xxx
    text.push_back(static_cast<char>(lead | character >> 6 * more));
    for (int i = more - 1; i >= 0; --i) text.push_back(static_cast<char>(0x80 | (character >> 6 * i & 0x3F)));
  }
  return text;
}

}  // namespace kelpo
