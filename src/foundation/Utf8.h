#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace kelpo {

// The text with every broken sequence of bytes replaced by U+FFFD.
std::string ToValidUtf8(std::string text);

// The length of a text in UTF-16 units, in which the limits for names are given.
std::size_t Utf16Length(std::string_view text);

// Convert a text to single characters, for drawing and editing it, and back.
std::u32string ToCharacters(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

}  // namespace kelpo
