#pragma once

#include "engine/container/need.h"
#include "foundation/requests/i_http_request.h"

namespace OrvikGames::Tamsic {

class HttpRequest final : public IHttpRequest, public HasNeeds {
 public:
  Observable<Shared<const HttpResponse>> Do(Progress progress = nullptr) override;
  // Makes it as good as new.
  void Reset();

 private:
  Need<IHttpClient> client_{this};
};

}  // namespace OrvikGames::Tamsic
