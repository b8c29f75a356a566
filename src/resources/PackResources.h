#pragma once

#include <filesystem>
#include <vector>

#include "engine/machine/Zip.h"

namespace kelpo {

// What the game is made of lies in folders of plain files, and reaches the players in bundles. An asset is
// known by its file's name without endings, everywhere: in templates, in definitions and in code.

// Makes all that a resource server offers, below its folder: the bundles, and data.zip, which says what is in
// them and which of them need each other.
void PackResources(const std::vector<ZipItem>& files, const std::filesystem::path& target);

// The files, and with them all that they name of the others.
std::vector<ZipItem> WithNamed(std::vector<ZipItem> files, const std::vector<ZipItem>& others);

}  // namespace kelpo
