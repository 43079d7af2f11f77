#include "server/local_server.h"

#include <mutex>
#include <thread>
#include <vector>

#include "engine/text/format.h"
#include "engine/text/split.h"

#include "http_server.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view art_path = "/LiveAssets/";

BackendRequest Translate(const httplib::Request& request) {
  BackendRequest translated = {.method = request.method,
                               .query = {request.params.begin(), request.params.end()},
                               .session_ticket = request.get_header_value("ZVKAuth"),
                               .body = request.body};
  // From the target as it came: in the library's own path, a slash within an id looks like any other.
  const std::string path = request.target.substr(0, request.target.find('?'));
  for (const std::string_view segment : Split(path, '/'))
    translated.path.push_back(httplib::detail::decode_url(std::string(segment), false));
  if (!translated.path.empty()) translated.path.erase(translated.path.begin());
  return translated;
}

}  // namespace

class LocalServer::Machinery {
 public:
  Machinery(const BackendOptions& options, int port)
      : time_(options.time), backend(options), http(port, [this](auto&... exchange) { Handle(exchange...); }) {}

  Subscription SwitchOn(Fault fault) {
    const auto entry = std::make_shared<Switch>(std::move(fault));
    const std::lock_guard lock(mutex_);
    std::erase_if(switches_, [](const Shared<Switch>& other) { return !other->is_on; });
    switches_.push_back(entry);
    return Subscription([entry] { entry->is_on = false; });
  }

 private:
  struct Switch {
    explicit Switch(Fault fault) : fault(std::move(fault)) {}

    const Fault fault;
    std::atomic<bool> is_on = true;
    int strikes = 0;
  };

  Shared<const Switch> Strike(std::string_view path) {
    const std::lock_guard lock(mutex_);
    for (const Shared<Switch>& entry : switches_) {
      const Fault& fault = entry->fault;
      if (!entry->is_on || entry->strikes == fault.times || path.find(fault.path) == path.npos) continue;
      if (path.starts_with(art_path) && (fault.kind == Fault::Error || fault.kind == Fault::SessionExpired)) continue;
      ++entry->strikes;
      return entry;
    }
    return nullptr;
  }

  void Handle(const httplib::Request& request, httplib::Response& response, const HttpServer::Connection& connection) {
    const bool is_for_art = request.path.starts_with(art_path);
    const auto ask = [&]() -> BackendAnswer {
      if (!is_for_art) return backend.Answer(Translate(request), [&] { return connection.IsOpen(); });
      auto [status, body, etag] =
          live_assets.Get(request.path.substr(art_path.size()), request.get_header_value("If-Match"));
      if (!etag.empty()) response.set_header("ETag", etag);
      return {status, std::move(body)};
    };
    const auto reply = [&](const BackendAnswer& answer, const char* type = nullptr) {
      response.status = answer.status;
      response.set_content(answer.body, type ? type : is_for_art ? "application/octet-stream" : "application/json");
    };

    const Duration arrival = time_->Elapsed();
    const Shared<const Switch> struck = Strike(request.path);
    if (!struck) return reply(ask());

    switch (const Fault& fault = struck->fault; fault.kind) {
      case Fault::Slow:
        while (struck->is_on && time_->Elapsed() - arrival < fault.delay) {
          if (!connection.IsOpen()) return connection.EndWith("");
          std::this_thread::sleep_for(2ms);
        }
        return reply(ask());
      case Fault::Refused:
        // After total silence on a connection that it has used before, a client would simply send the call again.
        return connection.EndWith("HTTP/1.1 100 Continue\r\n\r\n");
      case Fault::SessionExpired:
        return reply(BackendAnswer::Error(401, "session-expired"));
      case Fault::Error:
        return reply(BackendAnswer::Error(400, fault.code, fault.params));
      case Fault::ErrorPage:
        return reply({502, "<html><body><h1>502 Bad Gateway</h1></body></html>"}, "text/html");
      case Fault::CutOff: {
        const auto [status, body] = ask();
        return connection.EndWith(Format("HTTP/1.1 {0} -\r\nContent-Length: {1}\r\n\r\n{2}", status, body.size(),
                                         body.substr(0, body.size() / 2)));
      }
      case Fault::Nonsense:
        return reply({200, fault.body});
    }
  }

  const Shared<const ITimeSource> time_;
  std::mutex mutex_;
  std::vector<Shared<Switch>> switches_;

 public:
  Backend backend;
  LiveAssetServer live_assets;
  HttpServer http;  // last member: ends first
};

LocalServer::LocalServer(BackendOptions options, int port) : machinery_(std::make_unique<Machinery>(options, port)) {}

LocalServer::~LocalServer() = default;

const std::string& LocalServer::Address() const {
  return machinery_->http.Address();
}

const Backend& LocalServer::GetBackend() const {
  return machinery_->backend;
}

LiveAssetServer& LocalServer::LiveAssets() {
  return machinery_->live_assets;
}

Subscription LocalServer::SwitchOn(Fault fault) {
  return machinery_->SwitchOn(std::move(fault));
}

}  // namespace OrvikGames::Tamsic
