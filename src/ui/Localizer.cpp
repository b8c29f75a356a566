#include "ui/Localizer.h"

#include <regex>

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
  if (key.find("{{") == key.npos) return std::string(key);

  static const std::regex Tag(R"(\{\{(\w+)\}\})");
  std::string result;
  const char* rest = key.data();
  for (std::cregex_iterator tag(rest, rest + key.size(), Tag), end; tag != end; ++tag) {
    const std::string* text = Find(tag->str(1));
    result.append(rest, (*tag)[0].first).append(text != nullptr ? *text : tag->str());
    rest = (*tag)[0].second;
  }
  return result.append(rest, key.data() + key.size());
}

}  // namespace kelpo
