#include "server/WebHost.h"

#include <fmt/format.h>
#include <httplib.h>

#include "definitions/ServerDiscoveryMessages.h"
#include "foundation/LogManager.h"
#include "protocol/Json.h"

namespace kelpo {
namespace {

// The host has the address at which the question came in: that is where the client can reach us.
ServerDiscoveryResponse Answer(const ClientInfo& client, const std::string& ownAddress, int gamePort) {
  ServerDiscoveryResponse answer;
  answer.IsAutoConnect = true;
  answer.Hosts = {{.Name = "Arena", .Ip = ownAddress, .Port = gamePort}};
  const String& own = GlobalConfiguration::GameVersion.SerializerHash;
  const String theirs = client.Version.SerializerHash;
  if (!own.empty() && !theirs.empty() && own != theirs)
    answer.ErrorCode = ServerDiscoveryErrorCode::OldVersion;
  return answer;
}

}  // namespace

WebHost::WebHost(const std::string& address, int port, int gamePort, const std::filesystem::path& resources)
    : _server(std::make_unique<httplib::Server>()) {
  _server->new_task_queue = [] { return new httplib::ThreadPool(4); };
  _server->set_payload_max_length(64 * 1024);
  _server->Post("/server", [gamePort](const httplib::Request& request, httplib::Response& response) {
    try {
      const auto answer = Answer(FromJson<ClientInfo>(request.body), request.local_addr, gamePort);
      response.set_content(ToJson(answer), "application/json");
    } catch (const InvalidJson&) {
      response.status = 400;
    }
  });
  if (!resources.empty() && !_server->set_mount_point("/resources", resources.string()))
    throw std::runtime_error(fmt::format("There is no folder {}", resources.string()));

  // By default another server may take the same port, and chance leads each player to one of the two.
  _server->set_socket_options([](int socket) {
    const int isOn = 1;  // right after an end the port is free
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &isOn, sizeof isOn);
  });
  const bool hasPort = port == 0 ? (_port = _server->bind_to_any_port(address)) > 0
                                 : _server->bind_to_port(address, _port = port);
  if (!hasPort) throw std::runtime_error(fmt::format("{}:{} can't be listened at.", address, port));
  Info(LogOf<WebHost>(), fmt::format("Answering at http://{}:{}", address, _port));
  _thread = std::thread([this] {
    if (!_server->listen_after_bind())
      Error(LogOf<WebHost>(), "The socket broke: nobody is answered any more.");
    _hasEnded = true;
  });
}

WebHost::~WebHost() {
  while (!_server->is_running() && !_hasEnded) std::this_thread::yield();  // before that it can't be stopped
  _server->stop();
  _thread.join();
}

}  // namespace kelpo
