#pragma once

#include <filesystem>
#include <random>
#include <string>

namespace kelpo {

// A folder of its own for a test, gone when the test is over. Its path has no symbolic links, as FailingDisk
// compares it with those of open files.
class TempFolder {
 public:
  TempFolder()
      : _path(std::filesystem::canonical(std::filesystem::temp_directory_path()) /
              ("kelpo-" + std::to_string(std::random_device{}()))) {
    std::filesystem::create_directories(_path);
  }
  TempFolder(const TempFolder&) = delete;
  TempFolder& operator=(const TempFolder&) = delete;
  ~TempFolder() { std::filesystem::remove_all(_path); }

  const std::filesystem::path& Path() const { return _path; }

 private:
  std::filesystem::path _path;
};

}  // namespace kelpo
