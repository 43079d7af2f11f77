#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// The headers of a request or an answer, in their order. Names are the same in any letter case.
class HttpHeaders {
 public:
  struct Header {
    std::string name, value;
  };

  HttpHeaders() = default;
  HttpHeaders(std::initializer_list<Header> headers);

  // Replaces the value of that name.
  void Set(std::string name, std::string value);
  const std::string* Find(std::string_view name) const;

  auto begin() const { return headers_.begin(); }
  auto end() const { return headers_.end(); }

 private:
  std::vector<Header> headers_;
};

struct WebRequest {
  std::string method = "GET";
  // "http:", "https:" or "file:"; anything else is the path of a file.
  std::string address = {};
  HttpHeaders headers = {};
  std::string body = {};
  std::string content_type = {};  // goes with a body only

  // Where the answer is stored; without it, the answer arrives in memory. The folder is made if need be. A file that is
  // there already stays until the new one is complete. Error pages are never stored.
  std::string file = {};

  // Hears which share of the answer has arrived, from 0 to 1, once a frame at most.
  std::function<void(double)> on_progress = {};

  // How long all of it may take, and how long it may go on without progress; 0 is no limit. Less than 200 bytes a
  // second are no progress. A request that the server holds until there is news needs more patience.
  Duration time_limit = Duration::zero();
  Duration stall_limit = 30s;
  // For the unpacked body, in bytes.
  std::uint64_t size_limit = 64 << 20;
};

// Anything else names a file of this device, which only the game itself may ask for.
bool IsWebAddress(const std::string& address);
// What the server of a web address is asked for, such as "/cards?all=True". Throws std::invalid_argument.
std::string PathAndQueryOf(const std::string& address);

struct HttpResponse {
  int response_code = 0;
  HttpHeaders headers = {};  // what the server sends in several lines of one name is joined by commas
  std::string body = {};     // empty if it was stored in a file
};

enum class HttpFailure {
  NoAnswer,     // not reached, cut off or out of time
  ErrorStatus,  // a status of 400 or above
  NoRoom,       // the disc is full
  NotStored,    // it would not take the answer for another reason, or that was larger than allowed
};

// Its what() says in words what went wrong.
struct HttpError : std::runtime_error {
  HttpError(HttpFailure failure, const std::string& problem, std::string method, std::string address,
            HttpResponse response);

  HttpFailure failure;
  std::string method;
  std::string address;
  HttpResponse response;  // as far as it came; without any answer, its code is 0
};

class IHttpClient {
 public:
  virtual ~IHttpClient() = default;

  // Sends the request at once and keeps the answer for whoever subscribes, however late. The stream yields it, or fails
  // with an HttpError, in a later frame. The transfer is aborted when the last subscriber leaves before the end. Only a
  // GET or HEAD may arrive twice.
  virtual Observable<Shared<const HttpResponse>> Send(WebRequest request) = 0;
};

}  // namespace OrvikGames::Tamsic
