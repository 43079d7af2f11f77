/*
 * Holds what the calls to the backend share: the root address, the console endpoint, the debug
 * flag and the session. Calls with a session get their token from `auth_`, which in turn comes
 * back here through a callback when it needs a new one.
 */
#pragma once

#include "api/i_api_provider.h"
#include "engine/container/need.h"

#include "request_authentication.h"

namespace OrvikGames::Tamsic {

class Clock;
class HttpRequestFactory;
class IDevice;
class IJSONService;
class TextTables;

class ApiProvider final : public IApiProvider, public IDisposable, public HasNeeds {
 public:
  bool IsDebugEnabled() const override { return is_debug_enabled_; }
  const std::string& APIRoot() const override { return api_root_; }
  // The root is read for each attempt, so a change also applies to the repeat of a call already
  // under way.
  void SetAPIRoot(std::string root) override { api_root_ = std::move(root); }
  const std::string& ConsoleEndpoint() const override { return console_endpoint_; }
  void SetConsoleEndpoint(std::string endpoint) override { console_endpoint_ = std::move(endpoint); }

  std::string SerialiseRequestBody(AnyValue source) const override;
  Observable<Shared<const HttpResponse>> RequestRaw(Prepare prepare, bool authenticated,
                                                    bool send_client_headers) override;

  Observable<PlayerLoginResponse> Login(std::string authentication_token,
                                        std::optional<Json::Object> default_user_attributes) override;
  // Unlike Login, this takes nothing over from the answer: the current session and the debug flag
  // stay as they are.
  Observable<PlayerLoginResponse> TryLogin(std::string authentication_token) override {
    return SendLogin(std::move(authentication_token), std::nullopt);
  }
  void EndSession() override { auth_.ExpireAcccessToken(); }

  void Dispose() override { auth_.Dispose(); }

 private:
  using Exchange = Observable<Shared<const HttpResponse>>;

  // `answer` must point to an object of exactly the given type, which the compiler cannot check
  // through a void pointer.
  void ReadAnswer(std::string_view body, const ValueType& type, void* answer) const override;
  void ReadAcknowledgement(std::string_view body) const override;

  Exchange SingleRequest(const Prepare& prepare, const std::string& access_token, bool send_client_headers);
  // `attempt` starts at 1 and grows with each repeat.
  Exchange RequestWithSession(const Prepare& prepare, bool send_client_headers, int attempt);

  Observable<PlayerLoginResponse> SendLogin(std::string authentication_token, std::optional<Json::Object> attributes);
  // Takes over what the answer says, but for the session, which it returns.
  AuthToken Accept(const PlayerLoginResponse& answer);
  Observable<AuthToken> RefreshToken(const AuthToken& token);

  Need<const HttpRequestFactory> request_factory_{this};
  Need<const IJSONService> json_service_{this};
  Need<const TextTables> texts_{this};
  Need<const IDevice> device_{this};
  Need<const Clock> clock_{this};
  std::string api_root_, console_endpoint_;
  // As the latest login or refresh said.
  bool is_debug_enabled_ = false;
  // Declared last and so destroyed first, while the services that its callback uses still exist.
  // The callback holds `this`, so the provider must stay where it is.
  RequestAuthentication auth_{[this](const AuthToken& token) { return RefreshToken(token); }};
};

}  // namespace OrvikGames::Tamsic
