/*
 * Turns failures into what callers branch on and the player sees. From() reads the error body,
 * builds the message and then settles the code; FromException() takes those fields over, or works
 * out a code for failures that never became a RequestException.
 */
#include "foundation/requests/request_exception.h"

#include "engine/net/http.h"
#include "engine/reactive/timing.h"
#include "engine/records/record.h"
#include "engine/text/errors.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

struct ServerExceptionInfo {
  std::optional<std::string> code, error_instance_id, params;

  static void Describe(Fields<ServerExceptionInfo>& fields) {
    // The params are left out here because their shape varies; ReadErrorBody keeps them as text.
    fields("code", &ServerExceptionInfo::code)("errorInstanceId", &ServerExceptionInfo::error_instance_id);
  }
};

ServerExceptionInfo ReadErrorBody(std::string_view body) {
  ServerExceptionInfo info;
  // A body that is not JSON, such as an HTML page, becomes null here instead of throwing.
  const Json json = TryFromJsonText<Json>(body).value_or(nullptr);
  try {
    info = FromJson<ServerExceptionInfo>(json);
  } catch (const JsonError&) {
    // Then it names no code, and the message quotes it.
  }
  // Outside the try, so params are kept even when the other fields could not be read.
  if (const Json* const params = json.Find("params")) info.params = ToText(*params);
  return info;
}

// Of what has failed without a server.
std::optional<std::string> CodeOf(const std::exception_ptr& exception) {
  // To the player, an answer that is too late is none.
  if (ErrorAs<TimeLimitError>(exception)) return "network_error";
  const auto problem = ErrorAs<std::system_error>(exception);
  // Other failures get no code, and are told by their description alone.
  return problem && HasNoRoom(*problem) ? std::optional("device_full") : std::nullopt;
}

}  // namespace

RequestException RequestException::From(const HttpError& error) {
  const bool is_network_error = error.failure == HttpFailure::NoAnswer;
  const bool is_http_error = error.failure == HttpFailure::ErrorStatus;
  // The beginning of a good answer that was cut off may hold tokens, and this message gets logged and shown.
  const std::string_view body = is_http_error ? error.response.body : std::string_view();
  ServerExceptionInfo info = ReadErrorBody(body);

  std::string message = error.what();
  // A 503 with the body "oops" adds " code=503", the address and " body='oops'", and its code
  // becomes "server_not_reached".
  if (is_http_error) message += Format(" code={0}{1}", error.response.response_code, error.address);
  const bool names_code = info.code && !info.code->empty();
  message += names_code ? Format(" ({0} - {1})", info.code, info.error_instance_id) : Format(" body='{0}'", body);

  // Comes after the message is built, so that a fallback code does not pass there for one that the
  // server named.
  if (!info.code && is_network_error) info.code = "network_error";
  if (!info.code && is_http_error) info.code = "server_not_reached";
  RequestException exception(message, info.code);
  exception.method = error.method;
  exception.url = error.address;
  exception.http_response_code = error.response.response_code;
  exception.is_network_error = is_network_error;
  exception.is_http_error = is_http_error;
  exception.error_instance = info.error_instance_id;
  exception.params_body = info.params;
  return exception;
}

ErrorDisplay ErrorDisplay::FromException(const std::exception_ptr& exception) {
  const auto error = ErrorAs<RequestException>(exception);
  // Without a RequestException there is no instance and there are no params to show.
  if (!error) return {.code = CodeOf(exception), .description = MessageOf(exception)};
  return {error->error_instance, error->error_code, error->what(), error->params_body};
}

}  // namespace OrvikGames::Tamsic
