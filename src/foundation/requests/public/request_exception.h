#pragma once

#include <exception>
#include <optional>
#include <stdexcept>
#include <string>

namespace OrvikGames::Tamsic {

struct HttpError;

// The one error of calls to servers. Callers branch on the codes that they know, and leave the rest to the error
// service.
struct RequestException : std::runtime_error {
  explicit RequestException(const std::string& message, std::optional<std::string> error_code = {},
                            std::exception_ptr inner = nullptr)
      : std::runtime_error(message), error_code(std::move(error_code)), inner(std::move(inner)) {}

  // With what the body of the answer tells. Where that names no code, it is "network_error" if no answer came, and
  // "server_not_reached" for an error page, such as that of a proxy.
  static RequestException From(const HttpError& error);

  std::string method;
  std::string url;
  int http_response_code = 0;
  bool is_network_error = false;
  bool is_http_error = false;
  std::optional<std::string> error_code;
  // The server's id of this occurrence, for support.
  std::optional<std::string> error_instance;
  // The server's parameters of the error, as compact JSON.
  std::optional<std::string> params_body;
  std::exception_ptr inner;
};

// Any exception, as it is shown and logged.
struct ErrorDisplay {
  static ErrorDisplay FromException(const std::exception_ptr& exception);

  std::optional<std::string> instance = {};
  std::optional<std::string> code = {};
  std::string description = {};
  std::optional<std::string> params = {};

  bool operator==(const ErrorDisplay&) const = default;
};

}  // namespace OrvikGames::Tamsic
