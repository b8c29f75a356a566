#include "ui/Localizer.h"

#include <algorithm>

namespace kelpo {

const std::string* Localizer::Find(std::string_view key) const {
  for (const std::string_view language : {std::string_view(_language), std::string_view("English")}) {
    const auto texts = _languages.find(language);
    if (texts == _languages.end()) continue;
    if (const auto text = texts->second.find(key); text != texts->second.end()) return &text->second;
  }
  return nullptr;
}

std::string Localizer::Localize(std::string_view key) const {
  if (const std::string* text = Find(key)) return *text;
  constexpr std::string_view InTags = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_";
  std::string result;
  std::size_t done = 0;
  for (std::size_t at = key.find("{{"); at != key.npos; at = key.find("{{", std::max(at + 1, done))) {
    const std::size_t end = std::min(key.find_first_not_of(InTags, at + 2), key.size());
    const std::string* text = Find(key.substr(at + 2, end - at - 2));
    if (text == nullptr || !key.substr(end).starts_with("}}")) continue;
    result.append(key.substr(done, at - done)).append(*text);
    done = end + 2;
  }
  return result.append(key.substr(done));
}

}  // namespace kelpo
