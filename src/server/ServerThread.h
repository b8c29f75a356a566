#pragma once

#include <atomic>
#include <filesystem>
#include <string>
#include <thread>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// Runs a whole server on its own thread, in the game or in the server program. Definitions, configuration and
// match types must be registered before. The constructor throws if the definitions allow no match,
// or name pictures or sounds that the resources lack.
class ServerThread {
 public:
  struct Options {
    std::string Address = "127.0.0.1";
    int GamePort = 0;  // 0: any free one
    int WebPort = 0;
    std::filesystem::path DataFolder;
    std::filesystem::path Resources;  // empty: isn't checked
    UserRoleCode Role{};              // of new players
  };
  explicit ServerThread(const Options& options);
  ~ServerThread();
  ServerThread(const ServerThread&) = delete;
  ServerThread& operator=(const ServerThread&) = delete;

  // Stops the server in good order, which takes some seconds. The destructor stops it at once. Both pay the
  // players of running matches.
  void Close() { _isClosing = true; }
  bool HasClosed() const { return _hasClosed; }

  // The address at which clients ask for the game server.
  const std::string& DiscoveryUrl() const { return _discoveryUrl; }

 private:
  std::string _discoveryUrl;
  std::atomic<bool> _isEnding = false, _isClosing = false, _hasClosed = false;
  std::thread _thread;
};

}  // namespace kelpo
