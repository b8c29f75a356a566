#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace kelpo {

// The argument after `name`; none if `name` is missing or last.
std::optional<std::string> GetArgFromCommandLine(std::string_view name);
std::optional<std::string> GetArg(const std::vector<std::string>& arguments, std::string_view name);

}  // namespace kelpo
