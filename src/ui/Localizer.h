#pragma once

#include <map>
#include <string>
#include <string_view>

namespace kelpo {

// Returns the texts that players read, by their keys.
class ILocalizer {
 public:
  virtual ~ILocalizer() = default;
  virtual std::string Localize(std::string_view key) const = 0;
};

// Returns the keys themselves.
class LocalizerStub final : public ILocalizer {
 public:
  std::string Localize(std::string_view key) const override { return std::string(key); }
};

// Returns texts in the language of the device, or in English where that has no text. A text that isn't a key
// is returned as it is, but with its tags replaced: "Bring {{DROP_KELPO_NAME}}!" becomes "Bring Kelpo!".
class Localizer final : public ILocalizer {
 public:
  using Texts = std::map<std::string, std::string, std::less<>>;  // by key
  using Languages = std::map<std::string, Texts, std::less<>>;    // by the name that IMachine returns

  // `languages` must outlive this object, and may be filled later.
  Localizer(const Languages& languages, std::string language)
      : _languages(languages), _language(std::move(language)) {}

  std::string Localize(std::string_view key) const override;

 private:
  const std::string* Find(std::string_view key) const;

  const Languages& _languages;
  std::string _language;
};

}  // namespace kelpo
