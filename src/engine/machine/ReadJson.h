#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string_view>

namespace kelpo {

// Reads a JSON document from outside, or the same data as CBOR. All its numbers fit an int or a float.
nlohmann::ordered_json ReadJson(std::string_view file);

}  // namespace kelpo
