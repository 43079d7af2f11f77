/*
 * Joins the backend, the battles and the live assets behind one HTTP server. Handle turns each
 * request into a Call, which gives either an answer or a time after which it is to be asked again.
 * Faults that are switched on wrap that call or take its place. A change in the backend makes the
 * HTTP server ask its waiting calls again, so they need not sit out their patience.
 */
#include "server/local_server.h"

#include <algorithm>
#include <utility>

#include "engine/text/format.h"

#include "http_server.h"
#include "switchboard.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view art_path = "/LiveAssets/";
// Neither the clock of a test nor that on the wall gives notice, so what is held back is asked for again soon.
constexpr Duration patience = 100ms, patience_of_faults = 2ms;
constexpr std::string_view own_names[] = {"http://127.0.0.1", "http://localhost", "http://[::1]"};

BackendRequest Translate(IncomingRequest request) {
  return {.method = request.method,
          .path = request.Segments(),
          .query = request.Query(),
          .session_ticket = request.Header("zvkauth"),
          .server_address = "http://" + request.Header("host"),
          .language = request.Header("accept-language"),
          // It knows no keys, so any signature will do.
          .is_signed = request.headers.contains("admin-auth"),
          .body = std::move(request.body)};
}

HttpServer::Answer ToHttp(const BackendAnswer& answer) {
  return HttpServer::Answer::Of(answer.status, "application/json", answer.body);
}

// Any web page can make a browser send requests to this device, also under a name of its own that leads here.
bool IsOfForeignPage(const IncomingRequest& request) {
  const std::string own_origin = "http://" + request.Header("host");
  return !LocalServer::CanBeAt(own_origin) ||
         (request.headers.contains("origin") && request.Header("origin") != own_origin);
}

}  // namespace

class LocalServer::Machinery {
 public:
  // The first callback uses battles, which is built after the backend, so it must not be called
  // before both exist.
  Machinery(const BackendOptions& options, int port)
      : time_(options.time),
        backend(options, [this](Generation generation) { return battles.PortFor(generation); }),
        battles(backend, options.time),
        http(port, [this](IncomingRequest request) { return Handle(std::move(request)); }),
        news_(backend.OnChange([this] { http.AskAgain(); })) {
    // Asks for the ports that the backend already counts as in use, under their earlier numbers
    // where these are free.
    for (const BattlePort& used : backend.BattlePortsInUse()) battles.PortFor(used.generation, used.number);
  }

  // One reference is the member's own; each further one belongs to a counted call that is being
  // delayed.
  int CountDelays() const { return static_cast<int>(delays_.use_count()) - 1; }

 private:
  using Answer = HttpServer::Answer;
  using Reply = HttpServer::Reply;
  using Call = HttpServer::Call;
  using Struck = Shared<const Switchboard<Fault>::Switch>;

  static bool IsForArt(std::string_view target) { return target.starts_with(art_path); }
  // An empty path is found in every target. Errors that only the backend can give do not strike
  // art.
  static bool Fits(const Fault& fault, std::string_view target) {
    const bool is_of_backend = fault.kind == Fault::Error || fault.kind == Fault::SessionExpired;
    return target.find(fault.path) != target.npos && !(is_of_backend && IsForArt(target));
  }

  static Call Always(Answer answer) {
    return [answer = std::move(answer)] { return answer; };
  }

  // The prefix holds nothing to decode, so it is as long in the decoded path as in the raw target
  // that IsForArt has checked.
  Answer GetArt(const IncomingRequest& request) {
    const std::string name = request.Path().substr(art_path.size());
    const auto [status, body, etag] = live_assets.Get(name, request.Header("if-match"));
    return Answer::Of(status, "application/octet-stream", body, etag.empty() ? "" : Format("ETag: {0}\r\n", etag));
  }

  // An empty result from the backend means that it is still holding the call, and becomes a wait
  // of 100 ms.
  Call Ask(IncomingRequest request) {
    if (IsForArt(request.target)) return [this, request = std::move(request)] { return GetArt(request); };
    return [ask = backend.Answer(Translate(std::move(request)))]() -> Reply {
      const std::optional<BackendAnswer> answer = ask();
      if (!answer) return patience;
      return ToHttp(*answer);
    };
  }

  // The call with the fault's delay before it, which begins when it is first asked.
  Call Delayed(const Struck& struck, bool is_counted, Call call) {
    // The state lives in the call itself and so survives from one asking to the next. First asked
    // at 10 s with a delay of 5 s, it goes on at 15 s, however often it is asked in between.
    return [=, this, end = std::optional<Duration>(), held = Shared<const int>()]() mutable -> Reply {
      if (!end) {
        end = time_->Elapsed() + struck->fault.delay;
        if (is_counted) held = delays_;
      }
      // Switching the fault off ends the wait at the next asking, even if the clock stands still.
      if (struck->is_on && time_->Elapsed() < *end) return patience_of_faults;
      // Given up before the inner call is asked, or HeldCalls would count a call twice that the
      // backend then holds as well.
      held = nullptr;
      return call();
    };
  }

  // Asks the inner call until it has a real answer, then keeps that and never asks again, so the
  // effect happens once. The delay starts when the answer is there, not when the request came.
  Call DelayedAfterwards(const Struck& struck, bool is_counted, Call call) {
    return [=, this, answer = Call()]() mutable -> Reply {
      if (!answer) {
        const Reply reply = call();
        if (!std::holds_alternative<Answer>(reply)) return reply;
        answer = Delayed(struck, is_counted, [reply] { return reply; });
      }
      return answer();
    };
  }

  // In the middle of its body, or before it begins.
  static Call CutOff(Call call, bool has_begun) {
    return [call = std::move(call), has_begun] {
      Reply reply = call();
      if (Answer* const answer = std::get_if<Answer>(&reply)) {
        const std::size_t body = answer->bytes.find("\r\n\r\n") + 4;
        // With headers up to byte 100 and 300 bytes in all, 200 are left, which is half the body.
        // Without a beginning, nothing is sent at all.
        answer->bytes.resize(has_begun ? (body + answer->bytes.size()) / 2 : 0);
        answer->is_last = true;
      }
      return reply;
    };
  }

  Call Handle(IncomingRequest request) {
    // Comes before the faults, so that a request from a foreign page uses up none of their
    // strikes.
    if (IsOfForeignPage(request)) return Always(ToHttp(BackendAnswer::Error(403, "foreign_request")));
    // The target is read here and in the next line, before Ask moves the request away.
    const auto struck = faults.Strike([&](const Fault& fault) { return Fits(fault, request.target); });
    const bool is_for_backend = !IsForArt(request.target);
    Call call = Ask(std::move(request));
    if (!struck) return call;

    // The faults that answer by themselves drop the call without ever asking it.
    switch (const Fault& fault = struck->fault; fault.kind) {
      case Fault::Slow:
        return Delayed(struck, is_for_backend, std::move(call));
      case Fault::LateAnswer:
        return DelayedAfterwards(struck, is_for_backend, std::move(call));
      case Fault::Refused:
        // After total silence on a connection that it has used before, a client would simply ask again.
        return Always({.bytes = "HTTP/1.1 100 Continue\r\n\r\n", .is_last = true});
      case Fault::SessionExpired:
        return Always(ToHttp(BackendAnswer::Error(401, "session-expired")));
      case Fault::Error:
        return Always(ToHttp(BackendAnswer::Error(400, fault.code, fault.params)));
      case Fault::ErrorPage:
        return Always(Answer::Of(502, "text/html", "<html><body><h1>502 Bad Gateway</h1></body></html>"));
      case Fault::CutOff:
      case Fault::Lost:
        return CutOff(std::move(call), fault.kind == Fault::CutOff);
      case Fault::Nonsense:
        return Always(Answer::Of(200, "application/json", fault.body));
    }
    return call;
  }

  const Shared<const ITimeSource> time_;
  const Shared<const int> delays_ = std::make_shared<const int>();  // shared with the calls that are delayed

 public:
  // The order counts: http comes after all that its handler uses, so it is built later and
  // destroyed earlier.
  Switchboard<Fault> faults;
  Backend backend;
  BattleServer battles;
  LiveAssetServer live_assets;
  HttpServer http;

 private:
  const Subscription news_;  // last member: ends first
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

// Calls delayed by a fault and calls held by the backend itself; Delayed sees to it that none is
// in both counts.
int LocalServer::HeldCalls() const {
  return machinery_->CountDelays() + machinery_->backend.HeldCalls();
}

Subscription LocalServer::SwitchOn(Fault fault) {
  return machinery_->faults.SwitchOn(std::move(fault));
}

}  // namespace OrvikGames::Tamsic
