#include "server/PlayerName.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "foundation/Utf8.h"
#include "protocol/UserProfileName.h"

namespace kelpo {
namespace {

bool IsInvisible(char32_t c) {
  constexpr std::pair<char32_t, char32_t> Invisible[] = {
      {0, 0x1F},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x34F, 0x34F},   {0x115F, 0x1160},
      {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3164, 0x3164},
      {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF9, 0xFFFD}};
  return std::ranges::any_of(Invisible,
                             [c](const auto& part) { return part.first <= c && c <= part.second; });
}

}  // namespace

String TrimName(const String& name) {
  constexpr std::u32string_view Blanks = U" \u3000";
  std::u32string all = ToCharacters(name);
  std::erase_if(all, [](char32_t c) { return 0xFE00 <= c && c <= 0xFE0F; });
  const std::size_t first = all.find_first_not_of(Blanks);
  if (first == all.npos) return "";
  return ToUtf8(std::u32string_view(all).substr(first, all.find_last_not_of(Blanks) + 1 - first));
}

bool IsValidName(const String& name) {
  return UserProfileName::IsNameValid(name) && std::ranges::none_of(ToCharacters(name), IsInvisible);
}

}  // namespace kelpo
