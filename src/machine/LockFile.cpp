#include "machine/LockFile.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <stdexcept>
#include <system_error>

namespace kelpo {

std::shared_ptr<void> LockFile(const std::filesystem::path& file) {
  const std::string name = file.string() + ".lock";
  const int lock = open(name.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  if (lock < 0) throw std::system_error(errno, std::generic_category(), name);
  std::shared_ptr<void> result(nullptr, [lock](void*) { close(lock); });
  // Any other error means that the file system has no locks, like some home folders on a file server.
  if (flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
    throw std::runtime_error(
        fmt::format("{} is in use: the game or the server is already running. To run two, give each its own "
                    "--data",
                    file.string()));
  return result;
}

}  // namespace kelpo
