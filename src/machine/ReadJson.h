#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string_view>

namespace kelpo {

// Reads an untrusted JSON document, or the same data as CBOR. Throws if it's broken, nested too deeply, or
// has a number beyond the range of an int.
nlohmann::ordered_json ReadJson(std::string_view file);

}  // namespace kelpo
