#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "api/records/accounts.h"
#include "engine/net/http.h"
#include "engine/reactive/operators.h"

namespace OrvikGames::Tamsic {

class IHttpRequest;

// The one client of the backend: knows its address, holds the session, and reads the answers. The game itself calls
// ITamsicApi.
//
// A call yields one answer, or fails: with a RequestException, or with a JsonError if the answer cannot be read.
// Whoever leaves it before that aborts it.
class IApiProvider {
 public:
  // Sets the method, the path with its query, and the body.
  using Prepare = std::function<void(IHttpRequest& request)>;

  virtual ~IApiProvider() = default;

  // Whether the last login said that this account may use the tools of developers.
  virtual bool IsDebugEnabled() const = 0;
  // What goes before every path. Until it is set, every exchange fails.
  virtual const std::string& APIRoot() const = 0;
  virtual void SetAPIRoot(std::string root) = 0;
  // Where operators look after the players of this backend.
  virtual const std::string& ConsoleEndpoint() const = 0;
  virtual void SetConsoleEndpoint(std::string endpoint) = 0;

  virtual std::string SerialiseRequestBody(AnyValue source) const = 0;

  // An authenticated call is sent for each subscriber, as soon as there is a session, and again if that has expired.
  // Any other is sent at once. A Unit stands for a mere acknowledgement.
  template <class T>
  Observable<T> Request(Prepare prepare, bool authenticated, bool send_client_headers) {
    return HandleEach<T>(RequestRaw(std::move(prepare), authenticated, send_client_headers),
                         [this](const Shared<const HttpResponse>& response, Emit<T> emit) {
                           T answer{};
                           if constexpr (std::is_same_v<T, Unit>) {
                             ReadAcknowledgement(response->body);
                           } else {
                             ReadAnswer(response->body, value_type_of<T>, &answer);
                           }
                           emit(answer);
                         });
  }
  virtual Observable<Shared<const HttpResponse>> RequestRaw(Prepare prepare, bool authenticated,
                                                            bool send_client_headers) = 0;

  // Opens a session, which is kept fresh from then on. Without a token the backend makes a new account.
  virtual Observable<PlayerLoginResponse> Login(std::string authentication_token,
                                                std::optional<Json::Object> default_user_attributes) = 0;
  // Whether the backend would let in whoever has this token. The session stays that of the present account.
  virtual Observable<PlayerLoginResponse> TryLogin(std::string authentication_token) = 0;
  // Treats the session as expired, so that it is renewed.
  virtual void EndSession() = 0;

 private:
  virtual void ReadAnswer(std::string_view body, const ValueType& type, void* answer) const = 0;
  virtual void ReadAcknowledgement(std::string_view body) const = 0;
};

}  // namespace OrvikGames::Tamsic
