#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "engine/container/need.h"
#include "engine/net/http.h"

namespace OrvikGames::Tamsic {

class Container;

// One exchange with the backend: fill it in, then call Do().
class IHttpRequest {
 public:
  using Progress = std::function<void(double share)>;

  virtual ~IHttpRequest() = default;

  // Sends it as it is now, whether or not anybody subscribes. The stream yields the answer or fails with a
  // RequestException; whoever leaves it before that aborts the exchange.
  virtual Observable<Shared<const HttpResponse>> Do(Progress progress = nullptr) = 0;

  std::string method = "GET";
  std::string uri;
  // A file that takes the body of the answer, which otherwise arrives in memory.
  std::filesystem::path download_handler;
  HttpHeaders headers;
  // JSON in UTF-8.
  std::string body;
  // See WebRequest. Even the card database comes through a bad mobile connection in this time.
  Duration time_limit = 5min;
  Duration stall_limit = WebRequest().stall_limit;
};

// Makes requests of whatever class is bound as IHttpRequest.
class HttpRequestFactory final : public HasNeeds {
 public:
  Shared<IHttpRequest> Create() const;

 private:
  Need<Container> container_{this};
};

}  // namespace OrvikGames::Tamsic
