#include "machine/ReadJson.h"

#include <fmt/format.h>

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;

// Refuses documents that the JSON library can't handle safely. It recurses for each level of nesting, so a
// very deep document overflows the stack; and it casts numbers to the requested type without a range check.
class CarefulReader : public nlohmann::detail::json_sax_dom_parser<Json> {
 public:
  using json_sax_dom_parser::json_sax_dom_parser;

  bool start_object(std::size_t size) { return GoDeeper(), json_sax_dom_parser::start_object(size); }
  bool start_array(std::size_t size) { return GoDeeper(), json_sax_dom_parser::start_array(size); }
  bool end_object() { return --_depth, json_sax_dom_parser::end_object(); }
  bool end_array() { return --_depth, json_sax_dom_parser::end_array(); }

  bool number_integer(std::int64_t number) {
    return Check(number), json_sax_dom_parser::number_integer(number);
  }
  bool number_unsigned(std::uint64_t number) {
    return Check(number), json_sax_dom_parser::number_unsigned(number);
  }
  bool number_float(double number, const std::string& text) {
    return Check(number), json_sax_dom_parser::number_float(number, text);
  }

 private:
  void GoDeeper() {
    if (++_depth > 500) throw std::runtime_error("it is nested too deeply");
  }
  template <typename Number>
  static void Check(Number number) {
    const bool fits = std::abs(static_cast<double>(number)) <= std::numeric_limits<int>::max();
    if (!fits) throw std::runtime_error(fmt::format("the number {} is too large", number));
  }

  int _depth = 0;
};

// An object in CBOR begins with one of these bytes, and no text does.
bool IsBinary(std::string_view file) {
  const auto first = file.empty() ? 0 : static_cast<unsigned char>(file.front());
  return first >= 0xa0 && first <= 0xbf;
}

}  // namespace

Json ReadJson(std::string_view file) {
  Json json;
  CarefulReader reader(json);
  Json::sax_parse(file, &reader, IsBinary(file) ? Json::input_format_t::cbor : Json::input_format_t::json);
  return json;
}

}  // namespace kelpo
