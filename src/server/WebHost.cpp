#include "server/WebHost.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <microhttpd.h>

#include <asio/ip/tcp.hpp>
#include <cstring>
#include <string_view>

#include "definitions/ServerDiscoveryMessages.h"
#include "foundation/LogManager.h"
#include "machine/IpAddress.h"
#include "protocol/Json.h"
#include "server/WebClients.h"

namespace kelpo {

struct WebHost::Site {
  int GamePort;
  std::filesystem::path Resources;
  WebClients Clients{};
  std::unique_ptr<MHD_Daemon, void (*)(MHD_Daemon*)> Daemon{nullptr, MHD_stop_daemon};

  static MHD_Result Receive(void* site, MHD_Connection* connection, const char* url, const char* method,
                            const char* version, const char* piece, std::size_t* size, void** request);
  static MHD_Result Admit(void* site, const sockaddr* client, socklen_t);
  static void OnChange(void* site, MHD_Connection* connection, void**, MHD_ConnectionNotificationCode change);
  MHD_Result Answer(MHD_Connection* connection, std::string_view url, const std::string& request) const;
};

namespace {

using asio::ip::tcp;

constexpr std::size_t MaxRequestSize = 64 * 1024;
constexpr unsigned MaxClosing = 100;  // connections that have lost their place, but haven't ended yet

// Seconds without progress after which a connection is closed. Files need more, as their progress shows late:
// the system buffers up to 4 MB of a file, and accepts more only when a third of that has been sent. And
// after an interruption, TCP waits up to the same time again before it continues.
constexpr unsigned Timeout = 5, FileTimeout = 90;

MHD_Result Send(MHD_Connection* connection, unsigned status, MHD_Response* response) {
  const MHD_Result isSent = MHD_queue_response(connection, status, response);
  MHD_destroy_response(response);
  return isSent;
}

MHD_Result SendJson(MHD_Connection* connection, unsigned status, std::string text = {}) {
  MHD_Response* response = MHD_create_response_from_buffer(text.size(), text.data(), MHD_RESPMEM_MUST_COPY);
  MHD_add_response_header(response, MHD_HTTP_HEADER_CONTENT_TYPE, "application/json");
  return Send(connection, status, response);
}

MHD_Result SendFile(MHD_Connection* connection, const std::filesystem::path& folder,
                    const std::filesystem::path& name) {
  const bool isInside = name.is_relative() && !name.empty() && *name.begin() != "..";
  const std::filesystem::path file = folder / name;
  std::error_code absent;  // no such file, or its name is too long
  const std::uintmax_t size = isInside ? file_size(file, absent) : 0;
  if (!isInside || absent) return SendJson(connection, MHD_HTTP_NOT_FOUND);
  const int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (opened < 0) return SendJson(connection, MHD_HTTP_SERVICE_UNAVAILABLE);  // too many files are open
  MHD_set_connection_option(connection, MHD_CONNECTION_OPTION_TIMEOUT, FileTimeout);
  return Send(connection, MHD_HTTP_OK, MHD_create_response_from_fd64(size, opened));
}

// Without an address, as behind a router only the clients know it: they use the one that they have asked.
ServerDiscoveryResponse DescribeServer(const ClientInfo& client, int port) {
  ServerDiscoveryResponse answer;
  answer.IsAutoConnect = true;
  answer.Hosts = {{.Name = "Arena", .Port = port}};
  const String& own = GlobalConfiguration::GameVersion.SerializerHash;
  const String theirs = client.Version.SerializerHash;
  if (!own.empty() && !theirs.empty() && own != theirs) {
    Info(LogOf<WebHost>(), "Told a client with another version to update");
    answer.ErrorCode = ServerDiscoveryErrorCode::OldVersion;
  }
  return answer;
}

std::string NetworkIn(const sockaddr* client) {
  tcp::endpoint endpoint;
  std::memcpy(endpoint.data(), client,
              client->sa_family == AF_INET6 ? sizeof(sockaddr_in6) : sizeof(sockaddr_in));
  return NetworkOf(endpoint.address());
}

void OnRequestCompleted(void*, MHD_Connection* connection, void** request, MHD_RequestTerminationCode) {
  delete static_cast<std::string*>(*request);
  MHD_set_connection_option(connection, MHD_CONNECTION_OPTION_TIMEOUT, Timeout);  // resets FileTimeout
}

}  // namespace

MHD_Result WebHost::Site::Admit(void* site, const sockaddr* client, socklen_t) {
  const std::string network = NetworkIn(client);
  if (static_cast<const Site*>(site)->Clients.MayConnect(network)) return MHD_YES;
  Warn(LogOf<WebHost>(), fmt::format("Too many connections from {}", network));
  return MHD_NO;
}

// Called when a connection begins, and when it has ended.
void WebHost::Site::OnChange(void* site, MHD_Connection* connection, void**,
                             MHD_ConnectionNotificationCode change) {
  WebClients& clients = static_cast<Site*>(site)->Clients;
  const int socket = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
  const std::string network =
      NetworkIn(MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS)->client_addr);
  if (change == MHD_CONNECTION_NOTIFY_STARTED) {
    clients.Add(socket, network);
  } else {
    clients.Remove(socket, network);
  }
}

// Called when a request begins, for each piece of its body, and once more at its end.
MHD_Result WebHost::Site::Receive(void* site, MHD_Connection* connection, const char* url, const char*,
                                  const char*, const char* piece, std::size_t* size, void** request) {
  if (*request == nullptr) {
    *request = new std::string;
    return MHD_YES;
  }
  std::string& body = *static_cast<std::string*>(*request);
  if (*size == 0) return static_cast<const Site*>(site)->Answer(connection, url, body);
  body.append(piece, std::exchange(*size, 0));
  return body.size() <= MaxRequestSize ? MHD_YES : MHD_NO;
}

MHD_Result WebHost::Site::Answer(MHD_Connection* connection, std::string_view url,
                                 const std::string& request) const {
  constexpr std::string_view Files = "/resources/";
  try {
    if (url == "/server") {
      const auto client = FromJson<ClientInfo>(request);
      return SendJson(connection, MHD_HTTP_OK, ToJson(DescribeServer(client, GamePort)));
    }
    if (!Resources.empty() && url.starts_with(Files)) {
      const std::filesystem::path name(url.substr(Files.size()));
      return SendFile(connection, Resources, name.lexically_normal());
    }
    return SendJson(connection, MHD_HTTP_NOT_FOUND);
  } catch (const InvalidJson&) {
    return SendJson(connection, MHD_HTTP_BAD_REQUEST);
  } catch (const std::exception& error) {
    Error(LogOf<WebHost>(), "Can't answer a request.", error);
    return SendJson(connection, MHD_HTTP_INTERNAL_SERVER_ERROR);
  }
}

WebHost::WebHost(const std::string& address, int port, int gamePort, const std::filesystem::path& resources)
    : _site(new Site{gamePort, resources}) {
  if (!resources.empty() && !is_directory(resources))
    throw std::runtime_error(fmt::format("Folder {} doesn't exist", resources.string()));

  const tcp::endpoint endpoint(asio::ip::make_address(address), static_cast<unsigned short>(port));
  const MHD_FLAG family = endpoint.address().is_v6() ? MHD_USE_DUAL_STACK : MHD_NO_FLAG;
  // Idle clients are disconnected after a while; until then they cost little memory.
  _site->Daemon.reset(MHD_start_daemon(
      MHD_USE_EPOLL_INTERNAL_THREAD | family, 0, Site::Admit, _site.get(), Site::Receive, _site.get(),
      MHD_OPTION_SOCK_ADDR, endpoint.data(), MHD_OPTION_NOTIFY_COMPLETED, OnRequestCompleted, nullptr,
      MHD_OPTION_NOTIFY_CONNECTION, Site::OnChange, _site.get(), MHD_OPTION_CONNECTION_TIMEOUT, Timeout,
      MHD_OPTION_CONNECTION_LIMIT, unsigned(WebClients::MaxConnections) + MaxClosing, MHD_OPTION_END));
  if (_site->Daemon == nullptr)
    throw std::runtime_error(
        fmt::format("Can't listen on {}:{}. Is the port in use, or only for root?", address, port));
  _port = MHD_get_daemon_info(_site->Daemon.get(), MHD_DAEMON_INFO_BIND_PORT)->port;
  Info(LogOf<WebHost>(), fmt::format("Serving discovery and resources at http://{}:{}", address, _port));
}

WebHost::~WebHost() = default;

}  // namespace kelpo
