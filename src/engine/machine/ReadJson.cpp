#include "engine/machine/ReadJson.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;

// Reading, copying and writing call themselves for each level. A file that is nested without end would
// run out of stack.
class ShallowReader : public nlohmann::detail::json_sax_dom_parser<Json> {
 public:
  using json_sax_dom_parser::json_sax_dom_parser;

  bool start_object(std::size_t size) { return GoDeeper(), json_sax_dom_parser::start_object(size); }
  bool start_array(std::size_t size) { return GoDeeper(), json_sax_dom_parser::start_array(size); }
  bool end_object() { return --_depth, json_sax_dom_parser::end_object(); }
  bool end_array() { return --_depth, json_sax_dom_parser::end_array(); }

 private:
  void GoDeeper() {
    if (++_depth > 500) throw std::runtime_error("it is nested without end");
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
  ShallowReader reader(json);
  Json::sax_parse(file, &reader, IsBinary(file) ? Json::input_format_t::cbor : Json::input_format_t::json);
  return json;
}

}  // namespace kelpo
