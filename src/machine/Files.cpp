#include "machine/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <fstream>
#include <stdexcept>
#include <system_error>

namespace kelpo {

namespace {

template <typename Content>
Content ReadWhole(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  const std::streamoff size = std::filesystem::is_directory(path) ? -1 : std::streamoff(file.tellg());
  if (size < 0) throw std::runtime_error(fmt::format("\"{}\" can't be read.", path.string()));

  Content content(static_cast<std::size_t>(size), {});
  file.seekg(0);
  if (!file.read(reinterpret_cast<char*>(content.data()), size)) {
    throw std::runtime_error(fmt::format("\"{}\" can't be read to its end.", path.string()));
  }
  return content;
}

// Waits until the file's content is on the disk. Returns false if that fails.
bool Sync(const std::filesystem::path& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  const bool isSynced = file >= 0 && fsync(file) == 0;
  if (file >= 0) close(file);
  return isSynced;
}

}  // namespace

std::vector<std::byte> ReadBytes(const std::filesystem::path& path) {
  return ReadWhole<std::vector<std::byte>>(path);
}

std::string ReadText(const std::filesystem::path& path) { return ReadWhole<std::string>(path); }

void WriteFile(const std::filesystem::path& path, std::span<const std::byte> content, FileAccess access) {
  static std::atomic<unsigned> counter = 0;
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());

  std::filesystem::path draft = path;
  draft += fmt::format(".{}.draft", ++counter);
  errno = 0;
  std::ofstream file(draft, std::ios::binary);
  using std::filesystem::perms;
  if (file && access == FileAccess::Owner) {
    std::filesystem::permissions(draft, perms::owner_read | perms::owner_write);
  }
  file.write(reinterpret_cast<const char*>(content.data()), static_cast<std::streamsize>(content.size()));
  file.close();
  if (!file || !Sync(draft)) {
    const std::string reason = std::generic_category().message(errno);
    std::error_code ignored;
    std::filesystem::remove(draft, ignored);
    throw std::runtime_error(fmt::format("\"{}\" can't be written: {}.", path.string(), reason));
  }
  std::filesystem::rename(draft, path);
}

void WriteFile(const std::filesystem::path& path, std::string_view content, FileAccess access) {
  WriteFile(path, std::as_bytes(std::span(content)), access);
}

std::filesystem::path ResolveInside(const std::filesystem::path& folder, std::string_view name) {
  const std::filesystem::path inner = std::filesystem::path(name).lexically_normal();
  const bool leadsOut =
      inner.empty() || inner.is_absolute() || *inner.begin() == ".." || *inner.begin() == ".";
  if (leadsOut || name.find('\\') != name.npos || name.find('\0') != name.npos) {
    throw std::runtime_error(fmt::format("The name \"{}\" leads out of its folder.", name));
  }
  return folder / inner;
}

}  // namespace kelpo
