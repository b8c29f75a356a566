#include "foundation/CallSite.h"

namespace kelpo {
namespace {

void RemoveAll(std::string& text, std::string_view part) {
  for (std::size_t at; (at = text.find(part)) != std::string::npos;) text.erase(at, part.size());
}

}  // namespace

std::string FormatCallSite(std::string_view signature) {
  // The name ends where the parameters begin and starts behind the result type; both may hold
  // template arguments with blanks and brackets of their own.
  std::size_t start = 0;
  std::size_t end = 0;
  int depth = 0;
  for (; end < signature.size(); ++end) {
    const char c = signature[end];
    if (c == '<') ++depth;
    if (c == '>') --depth;
    if (depth != 0) continue;
    if (c == ' ') start = end + 1;
    if (c == '(') break;
  }

  std::string text(signature.substr(start, end - start));
  RemoveAll(text, "kelpo::");
  RemoveAll(text, "{anonymous}::");
  for (std::size_t at; (at = text.find("::")) != std::string::npos;) text.replace(at, 2, ".");
  return text;
}

}  // namespace kelpo
