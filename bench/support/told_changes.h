#pragma once

#include <string>

#include "api/records/player_changes.h"
#include "engine/net/http_client.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// The real network, but for the feed of changes, which tells what a benchmark says.
class ToldChanges final : public IHttpClient {
 public:
  Observable<Shared<const HttpResponse>> Send(WebRequest request) override {
    // The first request, without an offset, only asks where the feed stands.
    return request.address.find("/me/changes?offset=") == std::string::npos ? client_.Send(std::move(request))
                                                                            : answers_ | First();
  }

  // Otherwise what is told goes unheard.
  bool IsAsked() const { return answers_.HasObservers(); }
  void Tell(PlayerChangeType type, std::string_view payload) {
    const Json change = Json::Object{{"type", ToJson(type)}, {"payload", Json::Parse(payload)}, {"next", ++offset_}};
    answers_.OnNext(std::make_shared<const HttpResponse>(HttpResponse{200, {}, ToText(change)}));
  }

 private:
  HttpClient client_;
  Subject<Shared<const HttpResponse>> answers_;
  int offset_ = 1000;
};

}  // namespace OrvikGames::Tamsic
