/*
 * Builds the functions that fill in a request just before it is sent.
 */
#include "endpoint_group.h"

#include "foundation/requests/i_http_request.h"

namespace OrvikGames::Tamsic {

IApiProvider::Prepare EndpointGroup::Call(std::string method, std::string path, Body body) const {
  // Written now rather than on sending, so the record need not live on and a repeated call sends
  // the same text.
  std::string text = body.value ? api_->SerialiseRequestBody(*body.value) : "";
  return [method = std::move(method), path = std::move(path), text = std::move(text)](IHttpRequest& request) {
    request.method = method;
    request.uri = path;
    request.body = text;
  };
}

IApiProvider::Prepare EndpointGroup::Held(IApiProvider::Prepare call) {
  return [call = std::move(call)](IHttpRequest& request) {
    // Comes first, so that the limits below have the last word.
    call(request);
    request.time_limit = Duration::zero();
    request.stall_limit = 5min;
  };
}

}  // namespace OrvikGames::Tamsic
