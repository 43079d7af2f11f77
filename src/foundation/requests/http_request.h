#pragma once

#include "foundation/requests/i_http_request.h"

namespace OrvikGames::Tamsic {

class HttpRequest final : public IHttpRequest {
 public:
  void Initialise(IHttpClient& client) { client_ = &client; }

  Observable<Shared<const HttpResponse>> Do(Progress progress = nullptr) override;
  // Makes it as good as new.
  void Reset();

 private:
  IHttpClient* client_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
