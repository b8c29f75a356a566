#include "foundation/CommandLineUtil.h"

#include <fstream>

namespace kelpo {

std::optional<std::string> GetArgFromCommandLine(std::string_view name) {
  std::vector<std::string> arguments;
  std::ifstream commandLine("/proc/self/cmdline");
  for (std::string argument; std::getline(commandLine, argument, '\0');) arguments.push_back(argument);
  return GetArg(arguments, name);
}

std::optional<std::string> GetArg(const std::vector<std::string>& arguments, std::string_view name) {
  for (std::size_t i = 0; i + 1 < arguments.size(); ++i) {
    if (arguments[i] == name) return arguments[i + 1];
  }
  return std::nullopt;
}

}  // namespace kelpo
