#pragma once

#include <atomic>
#include <filesystem>
#include <string>
#include <thread>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// A whole server on a thread of its own: inside the game for one player, or alone for several. The
// definitions, the configuration and all classes of a match must be known before it begins; definitions with
// which no match could be played are an error.
class ServerThread {
 public:
  struct Options {
    std::string Address = "127.0.0.1";
    int GamePort = 0;  // 0: any free one
    int WebPort = 0;
    std::filesystem::path DataFolder;
    std::filesystem::path Resources;
    UserRoleCode Role{};  // of who registers
  };
  explicit ServerThread(const Options& options);
  ~ServerThread();
  ServerThread(const ServerThread&) = delete;
  ServerThread& operator=(const ServerThread&) = delete;

  // Ends in an orderly way, which takes some seconds; the destructor ends it at once. Both pay for the
  // matches that run.
  void Close() { _isClosing = true; }
  bool HasClosed() const { return _hasClosed; }

  // Where clients begin.
  const std::string& DiscoveryUrl() const { return _discoveryUrl; }

 private:
  std::string _discoveryUrl;
  std::atomic<bool> _isEnding = false, _isClosing = false, _hasClosed = false;
  std::thread _thread;
};

}  // namespace kelpo
