#include "engine/input/KeyLabels.h"

#include <SDL.h>

namespace kelpo {

namespace {

char LabelOf(char key) {
  const char name[] = {key, '\0'};
  const SDL_Keycode printed = SDL_GetKeyFromScancode(SDL_GetScancodeFromName(name));
  return printed >= 'a' && printed <= 'z' ? static_cast<char>(printed - 'a' + 'A') : key;
}

}  // namespace

std::string WithKeyLabels(std::string text) {
  for (std::size_t i = 0; i + 2 < text.size(); ++i) {
    if (text[i] == '{' && text[i + 2] == '}') text.replace(i, 3, 1, LabelOf(text[i + 1]));
  }
  return text;
}

}  // namespace kelpo
