#pragma once

#include <filesystem>
#include <vector>

#include "machine/Zip.h"

namespace kelpo {

// The game's assets are plain files in folders, and reach the players in bundles. An asset is named by its
// file's name without endings, everywhere: in templates, in definitions and in code.

// Writes everything that a resource server offers to the target folder: the bundles, and data.zip, the
// catalogue of their assets and dependencies.
void PackResources(const std::vector<ZipItem>& files, const std::filesystem::path& target);

// Returns the files and all of the others that they need, directly or indirectly.
std::vector<ZipItem> WithDependencies(std::vector<ZipItem> files, const std::vector<ZipItem>& others);

}  // namespace kelpo
