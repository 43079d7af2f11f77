#include "server/local_server.h"

#include <algorithm>
#include <atomic>
#include <thread>

#include "engine/text/format.h"
#include "engine/text/split.h"

#include "http_server.h"
#include "switchboard.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view art_path = "/LiveAssets/";
constexpr std::string_view own_names[] = {"http://127.0.0.1", "http://localhost", "http://[::1]"};

BackendRequest Translate(const httplib::Request& request) {
  BackendRequest translated = {.method = request.method,
                               .query = {request.params.begin(), request.params.end()},
                               .session_ticket = request.get_header_value("ZVKAuth"),
                               .server_address = "http://" + request.get_header_value("Host"),
                               .language = request.get_header_value("accept-language"),
                               // It knows no keys, so any signature will do.
                               .is_signed = request.has_header("admin-auth"),
                               .body = request.body};
  // From the target as it came: in the library's own path, a slash within an id looks like any other.
  const std::string path = request.target.substr(0, request.target.find('?'));
  for (const std::string_view segment : Split(path, '/'))
    translated.path.push_back(httplib::detail::decode_url(std::string(segment), false));
  if (!translated.path.empty()) translated.path.erase(translated.path.begin());
  return translated;
}

// Any web page can make a browser send requests to this device, also under a name of its own that leads here.
bool IsOfForeignPage(const httplib::Request& request) {
  const std::string own_origin = "http://" + request.get_header_value("Host");
  return !LocalServer::CanBeAt(own_origin) ||
         (request.has_header("Origin") && request.get_header_value("Origin") != own_origin);
}

}  // namespace

class LocalServer::Machinery {
 public:
  Machinery(const BackendOptions& options, int port)
      : time_(options.time),
        backend(options, [this](Generation generation) { return battles.PortFor(generation); }),
        battles(backend, options.time),
        http(port, [this](auto&... exchange) { Handle(exchange...); }) {
    for (const BattlePort& used : backend.BattlePortsInUse()) battles.PortFor(used.generation, used.number);
  }

 private:
  static bool IsForArt(const httplib::Request& request) { return request.path.starts_with(art_path); }
  static bool Fits(const Fault& fault, std::string_view target) {
    const bool is_of_backend = fault.kind == Fault::Error || fault.kind == Fault::SessionExpired;
    return target.find(fault.path) != target.npos && !(is_of_backend && target.starts_with(art_path));
  }

  // Returns whether the client is still there.
  bool Delay(const Switchboard<Fault>::Switch& struck, const HttpServer::Connection& connection) {
    const Duration arrival = time_->Elapsed();
    while (struck.is_on && time_->Elapsed() - arrival < struck.fault.delay) {
      if (!connection.IsOpen()) return false;
      std::this_thread::sleep_for(2ms);
    }
    return true;
  }

  BackendAnswer Ask(const httplib::Request& request, httplib::Response& response,
                    const HttpServer::Connection& connection) {
    if (!IsForArt(request)) return backend.Answer(Translate(request), [&] { return connection.IsOpen(); });
    auto [status, body, etag] =
        live_assets.Get(request.path.substr(art_path.size()), request.get_header_value("If-Match"));
    if (!etag.empty()) response.set_header("ETag", etag);
    return {status, std::move(body)};
  }

  void Handle(const httplib::Request& request, httplib::Response& response, const HttpServer::Connection& connection) {
    const auto ask = [&] { return Ask(request, response, connection); };
    const auto reply = [&](const BackendAnswer& answer) {
      response.status = answer.status;
      response.set_content(answer.body, IsForArt(request) ? "application/octet-stream" : "application/json");
    };

    if (IsOfForeignPage(request)) return reply(BackendAnswer::Error(403, "foreign_request"));

    const auto struck = faults.Strike([&](const Fault& fault) { return Fits(fault, request.target); });
    if (!struck) return reply(ask());

    switch (const Fault& fault = struck->fault; fault.kind) {
      case Fault::Slow:
      case Fault::LateAnswer: {
        std::optional<BackendAnswer> answer;
        if (fault.kind == Fault::LateAnswer) answer = ask();
        delayed_calls += !IsForArt(request);
        const bool is_awaited = Delay(*struck, connection);
        delayed_calls -= !IsForArt(request);
        if (!is_awaited) return connection.EndWith("");
        return reply(answer ? *answer : ask());
      }
      case Fault::Refused:
        // After total silence on a connection that it has used before, a client would simply send the call again.
        return connection.EndWith("HTTP/1.1 100 Continue\r\n\r\n");
      case Fault::SessionExpired:
        return reply(BackendAnswer::Error(401, "session-expired"));
      case Fault::Error:
        return reply(BackendAnswer::Error(400, fault.code, fault.params));
      case Fault::ErrorPage:
        response.status = 502;
        return response.set_content("<html><body><h1>502 Bad Gateway</h1></body></html>", "text/html");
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

 public:
  Switchboard<Fault> faults;
  std::atomic<int> delayed_calls = 0;
  Backend backend;
  BattleServer battles;
  LiveAssetServer live_assets;
  HttpServer http;  // last member: ends first
};

LocalServer::LocalServer(BackendOptions options, int port) : machinery_(std::make_unique<Machinery>(options, port)) {}

LocalServer::~LocalServer() = default;

const std::string& LocalServer::Address() const {
  return machinery_->http.Address();
}

bool LocalServer::CanBeAt(std::string_view address) {
  return std::ranges::any_of(own_names, [&](std::string_view name) {
    return address.starts_with(name) && (address.size() == name.size() || address[name.size()] == ':');
  });
}

Backend& LocalServer::GetBackend() const {
  return machinery_->backend;
}

LiveAssetServer& LocalServer::LiveAssets() {
  return machinery_->live_assets;
}

BattleServer& LocalServer::Battles() {
  return machinery_->battles;
}

int LocalServer::HeldCalls() const {
  return machinery_->delayed_calls + machinery_->backend.HeldCalls();
}

Subscription LocalServer::SwitchOn(Fault fault) {
  return machinery_->faults.SwitchOn(std::move(fault));
}

}  // namespace OrvikGames::Tamsic
