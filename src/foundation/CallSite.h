#pragma once

#include <string>
#include <string_view>

namespace kelpo {

// The class and method out of a function's full signature: "TestLauncher.SelectServer" of
// "void kelpo::TestLauncher::SelectServer(int)::<lambda()>".
std::string FormatCallSite(std::string_view signature);

}  // namespace kelpo
