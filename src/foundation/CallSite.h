#pragma once

#include <string>
#include <string_view>

namespace kelpo {

// Extracts class and method from a function's full signature: "TestLauncher.SelectServer" from
// "void kelpo::TestLauncher::SelectServer(int)::<lambda()>".
std::string FormatCallSite(std::string_view signature);

}  // namespace kelpo
