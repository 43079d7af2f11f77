/*
 * Sends the game's calls to the backend and keeps up the session they need. A call either goes out
 * once without a session, or first waits for an access token; if the backend says that the session
 * has expired, that token is dropped and the call is repeated with another. Login and refresh are
 * themselves calls without a session, and both end in Accept, which makes the token for later
 * calls out of the answer. The API root has to be set before the first call, or the call fails at
 * once.
 */
#include "api_provider.h"

#include "engine/device/device.h"
#include "engine/localisation/text_tables.h"
#include "engine/log/log.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/files/i_json_service.h"
#include "foundation/requests/i_http_request.h"
#include "foundation/requests/request_exception.h"

#include "tamsic_endpoints.h"

namespace OrvikGames::Tamsic {
namespace {

namespace HeaderNames {
constexpr char zvk_auth[] = "ZVKAuth";
constexpr char client_version[] = "user-agent";
constexpr char display_language[] = "accept-language";
constexpr char accept_encoding[] = "accept-encoding";
}  // namespace HeaderNames

constexpr int default_session_timeout = 1800;  // in seconds
// A backend that rejects so many fresh sessions in a row will reject the next one too.
constexpr int most_attempts = 3;

// Describes no fields, so reading a body into it takes nothing over and only shows whether the
// body can be read.
struct Acknowledgement {
  static void Describe(Fields<Acknowledgement>&) {}
};

// Passes over white space and a byte-order mark.
std::string_view FromFirstValue(std::string_view body) {
  // A body of nothing but white space gives npos, on which substr would throw. The minimum makes
  // that the size, so a body of two blanks yields substr(2), an empty view.
  return body.substr(std::min(body.find_first_not_of(" \t\r\n\xEF\xBB\xBF"), body.size()));
}

// Logs a failure of the backend, and tells whether it was for want of a session.
bool NoteFailure(const std::exception_ptr& failure) try {
  // Thrown again only so that the handlers below can tell its type.
  std::rethrow_exception(failure);
} catch (const RequestException& error) {
  Log::Exception(
      std::runtime_error(Format("ApiProvider.RequestException - {0} : {1}", error.error_code, error.what())));
  return error.error_code == "session-expired";
} catch (...) {
  // Other failures are not logged here and never lead to a repeat; the caller passes them on.
  return false;
}

// An account that the backend took at the login, and takes no longer, has changed while the game ran. The player is to
// restart it: only the login of a launch tries the other accounts of this device, or makes a new one.
void TellLostAccount(const std::exception_ptr& failure) try {
  std::rethrow_exception(failure);
} catch (const RequestException& refusal) {
  // Any other refusal goes on unchanged, as does an exception of another type, which this handler
  // does not catch.
  if (refusal.error_code != "invalid_authentication_token" && refusal.error_code != "user_not_found") throw;
  // A copy, so that all but the code stays as the backend told it.
  RequestException lost = refusal;
  lost.error_code = "invalid-account-version";
  throw lost;
}

}  // namespace

std::string ApiProvider::SerialiseRequestBody(AnyValue source) const {
  return json_service_->Serialise(source);
}

void ApiProvider::ReadAnswer(std::string_view body, const ValueType& type, void* answer) const {
  // No other JSON value begins with these letters, so the start of the body is enough to tell.
  if (FromFirstValue(body).starts_with("null")) throw JsonError("the answer is null");
  json_service_->Deserialise(type, body, answer);
}

void ApiProvider::ReadAcknowledgement(std::string_view body) const {
  // An empty or blank body is a good acknowledgement. Anything else still has to be readable, or
  // the call fails.
  if (!FromFirstValue(body).empty()) json_service_->Deserialise<Acknowledgement>(body);
}

ApiProvider::Exchange ApiProvider::RequestRaw(Prepare prepare, bool authenticated, bool send_client_headers) {
  return authenticated ? RequestWithSession(prepare, send_client_headers, 1)
                       : SingleRequest(prepare, {}, send_client_headers);
}

ApiProvider::Exchange ApiProvider::SingleRequest(const Prepare& prepare, const std::string& access_token,
                                                 bool send_client_headers) {
  // A bare path would be taken for a file on this device.
  if (api_root_.empty())
    return Fail<Exchange::Value>(RequestException("No cluster has been chosen yet.", "server_not_reached"));

  const Shared<IHttpRequest> request = request_factory_->Create();
  request->headers.Set(HeaderNames::accept_encoding, "gzip");
  // An empty token stands for a call without a session.
  if (!access_token.empty()) request->headers.Set(HeaderNames::zvk_auth, access_token);
  prepare(*request);
  // Only now, because `prepare` assigns the whole address and would wipe out a root that was put
  // there before.
  request->uri.insert(0, api_root_);
  if (send_client_headers) {
    request->headers.Set(HeaderNames::client_version, device_->Facts().app.version);
    request->headers.Set(HeaderNames::display_language, texts_->CurrentLanguageCode());
  }
  Log::InfoFormat("ApiProvider.SingleRequest - {0}", request->uri);
  return request->Do();
}

ApiProvider::Exchange ApiProvider::RequestWithSession(const Prepare& prepare, bool send_client_headers, int attempt) {
  // Captures by value, `prepare` included, because it runs when the answer comes, after this
  // method has returned.
  const auto repeat_if_expired = [=, this](const std::string& access_token, const std::exception_ptr& error) {
    if (!NoteFailure(error)) std::rethrow_exception(error);
    // Attempts count from 1, so two expired sessions are each followed by a repeat, and the third
    // makes the session back off and hands the error to the caller.
    if (attempt == most_attempts) {
      auth_.BackOff(error);
      std::rethrow_exception(error);
    }
    Log::Info("ApiProvider.RetryRequestAttempt - session-expired");
    // Names the token that was refused. The repeat then asks for a token anew instead of reusing
    // the one captured here.
    auth_.ClearAccessToken(access_token);
    return RequestWithSession(prepare, send_client_headers, attempt + 1);
  };
  // First keeps a later token from sending the same call again. Catch stands inside FlatMap, so it
  // covers the request alone: a failure to get a token goes straight to the caller.
  return auth_.AccessToken() | First() | FlatMap([=, this](const std::string& access_token) {
           return SingleRequest(prepare, access_token, send_client_headers) | Do([this] { auth_.ResetBackOff(); }) |
                  Catch([=](const std::exception_ptr& error) { return repeat_if_expired(access_token, error); });
         });
}

Observable<PlayerLoginResponse> ApiProvider::Login(std::string authentication_token,
                                                   std::optional<Json::Object> default_user_attributes) {
  // The session is set before the answer reaches the caller, who can therefore make authenticated
  // calls right away.
  return SendLogin(std::move(authentication_token), std::move(default_user_attributes)) |
         Do([this](const PlayerLoginResponse& answer) { auth_.SetAuthToken(Accept(answer)); });
}

Observable<AuthToken> ApiProvider::RefreshToken(const AuthToken& token) {
  // A refresh is another login, with the refresh token and no attributes. The new token is
  // returned rather than set, since it is `auth_` that asked for it.
  return SendLogin(token.refresh_token, std::nullopt) |
         Map([this](const PlayerLoginResponse& answer) { return Accept(answer); }) | Catch(&TellLostAccount);
}

Observable<PlayerLoginResponse> ApiProvider::SendLogin(std::string authentication_token,
                                                       std::optional<Json::Object> attributes) {
  const PlayerLoginRequest login = {std::move(authentication_token), device_->Facts().app.version,
                                    std::move(attributes)};
  const auto prepare = [body = SerialiseRequestBody(login)](IHttpRequest& request) {
    request.method = "POST";
    request.uri = TamsicEndpoints::players_login;
    request.body = body;
  };
  // Taking such an answer would lose the account, and leave every call waiting.
  const auto check = [](const PlayerLoginResponse& answer) {
    if (!answer.authentication_token.empty() && !answer.session_ticket.empty()) return;
    throw JsonError("the answer to the login holds no session");
  };
  // Has to go without a session: a refresh that waited for an access token would wait for itself.
  return Request<PlayerLoginResponse>(prepare, /*authenticated=*/false, /*send_client_headers=*/true) | Do(check);
}

AuthToken ApiProvider::Accept(const PlayerLoginResponse& answer) {
  is_debug_enabled_ = answer.debug_enabled;
  // Counts from the arrival of the answer. If the backend names no duration, 1800 seconds apply,
  // so a login at 12:00 lasts until 12:30.
  const Instant expires_at =
      clock_->Now() + std::chrono::seconds(answer.session_expires_in.value_or(default_session_timeout));
  Log::InfoFormat("ApiProvider.Login - authToken.AccessTokenExpiresAt: {0}.\n", expires_at.ToLocalText());
  return {answer.authentication_token, answer.session_ticket, expires_at};
}

}  // namespace OrvikGames::Tamsic
