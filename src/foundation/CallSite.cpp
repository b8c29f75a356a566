#include "foundation/CallSite.h"

#include <algorithm>

namespace kelpo {
namespace {

void EraseAll(std::string& text, std::string_view part, std::size_t count) {
  for (std::size_t at; (at = text.find(part)) != std::string::npos;) text.erase(at, count);
}

}  // namespace

std::string FormatCallSite(std::string_view signature) {
  std::string text(signature);
  for (const std::string_view scope : {"kelpo::", "{anonymous}::", "(anonymous namespace)::"})
    EraseAll(text, scope, scope.size());

  // The name starts after the result type and ends before the parameters. Both may contain template arguments
  // with blanks and brackets of their own.
  std::size_t start = 0;
  std::size_t end = 0;
  int depth = 0;
  for (; end < text.size(); ++end) {
    const char c = text[end];
    if (c == '<') ++depth;
    if (c == '>') --depth;
    if (depth != 0) continue;
    if (c == ' ') start = end + 1;
    if (c == '(') break;
  }

  text = text.substr(start, end - start);
  EraseAll(text, "::", 1);
  std::replace(text.begin(), text.end(), ':', '.');
  return text;
}

}  // namespace kelpo
