#pragma once

#include <filesystem>
#include <memory>
#include <string>

namespace kelpo {

// Tells clients over HTTP where the game server is (POST /server), and gives them the resources (below
// /resources/). It runs on its own thread and reads only data that never changes.
class WebHost {
 public:
  // Port 0 takes any free port. Throws if it can't listen on the address.
  WebHost(const std::string& address, int port, int gamePort, const std::filesystem::path& resources);
  ~WebHost();
  WebHost(const WebHost&) = delete;
  WebHost& operator=(const WebHost&) = delete;

  int Port() const { return _port; }

 private:
  struct Site;
  std::unique_ptr<Site> _site;
  int _port = 0;
};

}  // namespace kelpo
