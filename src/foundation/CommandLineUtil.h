#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace kelpo {

// What follows the first `name` on the command line that anything follows.
std::optional<std::string> GetArgFromCommandLine(std::string_view name);
std::optional<std::string> GetArg(const std::vector<std::string>& arguments, std::string_view name);

}  // namespace kelpo
