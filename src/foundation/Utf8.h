#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace kelpo {

// The text with every broken sequence of bytes replaced by U+FFFD.
std::string ToValidUtf8(std::string text);

// How long a text is in UTF-16, the unit in which lengths of names are told.
std::size_t Utf16Length(std::string_view text);

// The single characters, for setting and editing text; and back.
std::u32string ToCharacters(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

}  // namespace kelpo
