// pack FOLDER BUNDLE: makes a bundle from a folder of plain files.

#include <fmt/format.h>

#include <exception>

#include "engine/assets/PackFolder.h"
#include "engine/machine/Files.h"

int main(int count, char** arguments) {
  if (count != 3) {
    fmt::print(stderr, "Usage: pack FOLDER BUNDLE\n");
    return 2;
  }
  try {
    kelpo::WriteFile(arguments[2], kelpo::PackFolder(arguments[1]));
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
