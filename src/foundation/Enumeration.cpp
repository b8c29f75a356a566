#include "foundation/Enumeration.h"

#include <algorithm>
#include <charconv>

namespace kelpo {

std::string_view CutNext(std::string_view& list) {
  const std::size_t comma = std::min(list.find(','), list.size());
  std::string_view next = list.substr(0, comma);
  list.remove_prefix(std::min(comma + 1, list.size()));
  while (next.starts_with(' ')) next.remove_prefix(1);
  return next;
}

std::vector<Enumerator> EnumeratorsIn(EnumerationText text) {
  std::vector<Enumerator> enumerators;
  std::int32_t next = 0;
  for (std::string_view rest = text.enumerators; !rest.empty();) {
    const std::string_view declaration = CutNext(rest);  // "Name" or "Name = 1"
    const std::size_t equals = declaration.find(" = ");
    if (equals != std::string_view::npos) {
      std::from_chars(declaration.data() + equals + 3, declaration.data() + declaration.size(), next);
    }
    enumerators.push_back({declaration.substr(0, equals), next++});
  }
  return enumerators;
}

}  // namespace kelpo
