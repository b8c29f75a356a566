#include "engine/device/Machine.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstring>
#include <fstream>
#include <memory>
#include <optional>
#include <random>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "machine/ChooseDataFolder.h"
#include "machine/Files.h"
#include "machine/Id128.h"

namespace kelpo {

namespace {

std::filesystem::path FolderOf(const std::string& application) {
  const std::unique_ptr<char, void (*)(void*)> path(SDL_GetPrefPath(nullptr, application.c_str()), SDL_free);
  if (path == nullptr)
    throw std::runtime_error(fmt::format("There is no folder for the game's data: {}.", SDL_GetError()));
  return path.get();
}

std::filesystem::path IdFileIn(const std::filesystem::path& folder) { return folder / "device"; }

// An editor may have added a line break or blanks. A longer file isn't an id: any text can contain 32
// hexadecimal digits.
std::optional<Id128> FindId(const std::filesystem::path& folder) {
  const std::filesystem::path file = IdFileIn(folder);
  if (!std::filesystem::is_regular_file(file) || std::filesystem::file_size(file) > 40) return std::nullopt;
  std::string digits = ReadText(file);
  std::erase_if(digits, [](unsigned char letter) { return std::isxdigit(letter) == 0; });
  return Id128::Parse(digits);
}

bool HasId(const std::filesystem::path& folder) { return FindId(folder).has_value(); }

// The id is the login to an account, so it can't be a hardware number, which every program can read. It's
// drawn at random once and kept where only the player can read it.
std::string FindOrMakeId(const std::filesystem::path& folder) {
  if (const auto id = FindId(folder)) return id->ToString();
  std::random_device random;
  const auto draw = [&random] {
    const std::uint64_t high = random();
    return high << 32 | random();
  };
  const std::uint64_t first = draw();
  const std::string id = Id128{first, draw()}.ToString();
  WriteFile(IdFileIn(folder), id, FileAccess::Owner);
  return id;
}

// The value in the first line "key: value" or "key=value" of a file such as /proc/cpuinfo.
std::string FindValue(const char* file, std::string_view key) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(key)) continue;
    const std::size_t start = line.find_first_not_of(" \t:=\"", key.size());
    const std::size_t end = line.find_last_not_of(" \"");
    return start == line.npos ? "" : line.substr(start, end + 1 - start);
  }
  return "";
}

constexpr std::pair<std::string_view, const char*> Languages[] = {
    {"af", "Afrikaans"},
    {"ar", "Arabic"},
    {"eu", "Basque"},
    {"be", "Belarusian"},
    {"bg", "Bulgarian"},
    {"ca", "Catalan"},
    {"zh_CN", "ChineseSimplified"},
    {"zh_TW", "ChineseTraditional"},
    {"zh", "Chinese"},
    {"cs", "Czech"},
    {"da", "Danish"},
    {"nl", "Dutch"},
    {"en", "English"},
    {"et", "Estonian"},
    {"fo", "Faroese"},
    {"fi", "Finnish"},
    {"fr", "French"},
    {"de", "German"},
    {"el", "Greek"},
    {"he", "Hebrew"},
    {"hu", "Hungarian"},
    {"is", "Icelandic"},
    {"id", "Indonesian"},
    {"it", "Italian"},
    {"ja", "Japanese"},
    {"ko", "Korean"},
    {"lv", "Latvian"},
    {"lt", "Lithuanian"},
    {"nb", "Norwegian"},
    {"nn", "Norwegian"},
    {"no", "Norwegian"},
    {"pl", "Polish"},
    {"pt", "Portuguese"},
    {"ro", "Romanian"},
    {"ru", "Russian"},
    {"sh", "SerboCroatian"},
    {"sr", "SerboCroatian"},
    {"hr", "SerboCroatian"},
    {"bs", "SerboCroatian"},
    {"sk", "Slovak"},
    {"sl", "Slovenian"},
    {"es", "Spanish"},
    {"sv", "Swedish"},
    {"th", "Thai"},
    {"tr", "Turkish"},
    {"uk", "Ukrainian"},
    {"vi", "Vietnamese"},
};

}  // namespace

std::string EscapeForAddress(std::string_view text) {
  std::string escaped;
  for (const unsigned char letter : text) {
    const bool isPlain =
        letter < 0x80 && (std::isalnum(letter) != 0 || std::strchr("-_.~", letter) != nullptr);
    escaped +=
        isPlain && letter != 0 ? std::string(1, static_cast<char>(letter)) : fmt::format("%{:02X}", letter);
  }
  return escaped;
}

Machine::Machine(const std::string& application, const std::filesystem::path& dataFolder)
    : _dataFolder(ChooseDataFolder(dataFolder.empty() ? FolderOf(application) : dataFolder, HasId)),
      _deviceId(FindOrMakeId(_dataFolder)) {}

Machine::~Machine() { SDL_DelEventWatch(Watch, this); }

MachineKind Machine::Kind() const {
  const std::string_view name = SDL_GetPlatform();
  if (name == "Android") return MachineKind::Android;
  if (name == "iOS") return MachineKind::IPhone;
  if (name == "Windows") return MachineKind::Windows;
  if (name == "Mac OS X") return MachineKind::MacOs;
  return name == "Emscripten" ? MachineKind::WebGl : MachineKind::Linux;
}

std::string Machine::SystemLanguage() const {
  const std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
  if (locales == nullptr || locales->language == nullptr) return "Unknown";
  const std::string language = locales->language;
  const std::string whole = language + "_" + (locales->country != nullptr ? locales->country : "");
  for (const auto& [code, name] : Languages) {
    if (code == whole || code == language) return name;
  }
  return "Unknown";
}

MachineFacts Machine::Facts() const {
  MachineFacts facts;
  facts.Model = FindValue("/sys/class/dmi/id/product_name", "");
  facts.OperatingSystem = FindValue("/etc/os-release", "PRETTY_NAME");
  if (facts.OperatingSystem.empty()) facts.OperatingSystem = SDL_GetPlatform();
  facts.Processor = FindValue("/proc/cpuinfo", "model name");
  const std::string frequency = FindValue("/proc/cpuinfo", "cpu MHz");
  std::from_chars(frequency.data(), frequency.data() + frequency.size(), facts.ProcessorFrequency);
  facts.MemorySize = SDL_GetSystemRAM();
  return facts;
}

bool Machine::OpenAddress(const std::string& address) {
  constexpr std::string_view schemes[] = {"https://", "http://", "mailto:", "market://"};
  const auto isPlain = [](unsigned char letter) { return letter > ' ' && letter != 0x7f; };
  const bool isAllowed =
      std::ranges::any_of(schemes, [&](auto scheme) { return address.starts_with(scheme); }) &&
      std::ranges::all_of(address, isPlain);
  return isAllowed && SDL_OpenURL(address.c_str()) == 0;
}

void Machine::WhenMemoryIsLow(std::function<void()> call) {
  SDL_DelEventWatch(Watch, this);
  _whenMemoryIsLow = std::move(call);
  if (_whenMemoryIsLow) SDL_AddEventWatch(Watch, this);
}

int Machine::Watch(void* self, SDL_Event* event) {
  if (event->type == SDL_APP_LOWMEMORY) static_cast<Machine*>(self)->_whenMemoryIsLow();
  return 0;
}

}  // namespace kelpo
