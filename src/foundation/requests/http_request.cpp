/*
 * Sends the fields that a caller has filled in through the bound HTTP client, and gives failures
 * of the exchange the one type that callers branch on.
 */
#include "http_request.h"

#include "engine/container/container.h"
#include "engine/reactive/operators.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {
namespace {

// Only an HttpError is translated; any other exception leaves the rethrow as it was.
void ThrowAsRequestException(const std::exception_ptr& failure) try {
  std::rethrow_exception(failure);
} catch (const HttpError& error) {
  throw RequestException::From(error);
}

}  // namespace

Observable<Shared<const HttpResponse>> HttpRequest::Do(Progress progress) {
  // With a download_handler, zero goes out in place of time_limit, while stall_limit applies
  // either way.
  return client_->Send({.method = method,
                        .address = uri,
                        .headers = headers,
                        .body = body,
                        .content_type = "application/json; charset=UTF-8",
                        .file = download_handler,
                        .on_progress = std::move(progress),
                        .time_limit = download_handler.empty() ? time_limit : Duration::zero(),
                        .stall_limit = stall_limit}) |
         Catch(&ThrowAsRequestException);
}

void HttpRequest::Reset() {
  // Assigns the base part alone, so the fields return to their defaults and client_ stays as it
  // is.
  IHttpRequest::operator=(HttpRequest());
}

Shared<IHttpRequest> HttpRequestFactory::Create() const {
  return container_->Resolve<IHttpRequest>();
}

}  // namespace OrvikGames::Tamsic
