#pragma once

#include <dlfcn.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/uio.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdarg>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <random>
#include <string>

#include "machine/Files.h"

namespace kelpo {

enum class DiskFailure {
  Full,      // one operation fails, and later ones work
  Killed,    // the program is killed: this operation and all later ones fail
  PowerCut,  // the same, and only parts of the unsynced changes are on the disk
};

// Lets the n-th operation on the files of a folder fail. An operation is a call that changes a file or opens
// it for writing. The functions at the end of this header replace those of the C library in the whole
// program, also for SQLite. So only one file of a test binary can include this header.
class FailingDisk {
 public:
  FailingDisk(const std::filesystem::path& folder, DiskFailure failure, int n)
      : _folder(folder.string() + "/"), _failure(failure), _left(n) {
    _current = this;
  }
  FailingDisk(const FailingDisk&) = delete;
  FailingDisk& operator=(const FailingDisk&) = delete;
  ~FailingDisk() {
    _current = nullptr;
    if (_failure == DiskFailure::PowerCut && HasFailed()) LoseUnsyncedChanges();
  }

  bool HasFailed() const { return _left <= 0; }

  bool IsFull = false;  // while true, all operations fail
  // Lets all operations fail from now on.
  void Fail(DiskFailure failure) {
    _failure = failure;
    _left = 0;
  }

  // The replaced functions call these first. They return false and set errno if the operation fails.
  static bool Change(const std::string& file) {
    return Do(file, [&](Files& unsynced) {
      if (!unsynced.contains(file)) unsynced[file] = std::filesystem::exists(file) ? ReadText(file) : "";
    });
  }
  static bool Sync(const std::string& file) {
    return Do(file, [&](Files& unsynced) { unsynced.erase(file); });
  }
  static bool Remove(const std::string& file) { return Sync(file); }
  static bool Rename(const std::string& from, const std::string& to) {
    return Do(from, [&](Files& unsynced) {
      unsynced.erase(to);
      if (auto file = unsynced.extract(from)) {
        file.key() = to;
        unsynced.insert(std::move(file));
      }
    });
  }

  static std::string NameOf(int file) {
    if (_current == nullptr) return "";
    std::error_code ignored;
    return std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file), ignored).string();
  }

 private:
  using Files = std::map<std::string, std::string>;

  template <typename TNote>
  static bool Do(const std::string& file, TNote note) {
    FailingDisk* disk = _current;
    if (disk == nullptr || !file.starts_with(disk->_folder)) return true;
    if (file.ends_with("-shm")) return true;  // memory that SQLite's connections share
    const std::lock_guard guard(disk->_lock);
    --disk->_left;
    const bool fails = disk->_failure == DiskFailure::Full ? disk->_left == 0 : disk->HasFailed();
    if (fails || disk->IsFull) {
      errno = ENOSPC;
      return false;
    }
    note(disk->_unsynced);
    return true;
  }

  // A disk writes blocks in any order, so each can be old or new. Renames and removals are never lost.
  void LoseUnsyncedChanges() {
    constexpr std::size_t Block = 512;
    std::minstd_rand random;
    for (auto& [file, old] : _unsynced) {
      if (!std::filesystem::exists(file)) continue;
      std::string content = ReadText(file);
      old.resize(content.size());
      for (std::size_t i = 0; i < content.size(); i += Block) {
        if (random() % 2 == 0) content.replace(i, Block, old, i, Block);
      }
      std::ofstream(file, std::ios::binary) << content;
    }
  }

  inline static std::atomic<FailingDisk*> _current = nullptr;

  std::string _folder;
  DiskFailure _failure;
  int _left;  // operations until the failure
  std::mutex _lock;
  Files _unsynced;  // the last synced content of each file that has changed since
};

// Calls `run(failure, n)` for each kind of failure and n = 1, 2, ... until it returns false: when there was
// no n-th operation.
template <typename TRun>
void FailEachOperation(TRun run) {
  for (const DiskFailure failure : {DiskFailure::Full, DiskFailure::Killed, DiskFailure::PowerCut}) {
    bool hasFailed = true;
    for (int n = 1; hasFailed; ++n) {
      SCOPED_TRACE(testing::Message() << "failure " << int(failure) << " of operation " << n);
      hasFailed = run(failure, n);
    }
  }
}

// Returns the function of the C library that the given one replaces.
template <typename T>
T* Original(T*, const char* name) {
  return reinterpret_cast<T*>(dlsym(RTLD_NEXT, name));
}

}  // namespace kelpo

extern "C" {

int open(const char* name, int flags, ...) {
  va_list rest;
  va_start(rest, flags);
  const mode_t mode = (flags & O_CREAT) != 0 ? va_arg(rest, mode_t) : 0;
  va_end(rest);
  if ((flags & O_ACCMODE) != O_RDONLY && !kelpo::FailingDisk::Change(name)) return -1;
  return kelpo::Original(open, "open")(name, flags, mode);
}
int open64(const char* name, int flags, ...) __attribute__((alias("open")));

FILE* fopen64(const char* name, const char* mode) {
  if (*mode != 'r' && !kelpo::FailingDisk::Change(name)) return nullptr;
  return kelpo::Original(fopen64, "fopen64")(name, mode);
}

ssize_t write(int file, const void* data, size_t size) {
  if (!kelpo::FailingDisk::Change(kelpo::FailingDisk::NameOf(file))) return -1;
  return kelpo::Original(write, "write")(file, data, size);
}

ssize_t writev(int file, const iovec* parts, int count) {
  if (!kelpo::FailingDisk::Change(kelpo::FailingDisk::NameOf(file))) return -1;
  return kelpo::Original(writev, "writev")(file, parts, count);
}

ssize_t pwrite64(int file, const void* data, size_t size, off64_t place) {
  if (!kelpo::FailingDisk::Change(kelpo::FailingDisk::NameOf(file))) return -1;
  return kelpo::Original(pwrite64, "pwrite64")(file, data, size, place);
}

int ftruncate64(int file, off64_t size) noexcept {
  if (!kelpo::FailingDisk::Change(kelpo::FailingDisk::NameOf(file))) return -1;
  return kelpo::Original(ftruncate64, "ftruncate64")(file, size);
}

// Tests needn't wait for the real disk.
int fsync(int file) { return kelpo::FailingDisk::Sync(kelpo::FailingDisk::NameOf(file)) ? 0 : -1; }
int fdatasync(int file) { return fsync(file); }

int rename(const char* from, const char* to) noexcept {
  return kelpo::FailingDisk::Rename(from, to) ? kelpo::Original(rename, "rename")(from, to) : -1;
}

int unlink(const char* name) noexcept {
  return kelpo::FailingDisk::Remove(name) ? kelpo::Original(unlink, "unlink")(name) : -1;
}
int remove(const char* name) noexcept {
  return kelpo::FailingDisk::Remove(name) ? kelpo::Original(remove, "remove")(name) : -1;
}
}
