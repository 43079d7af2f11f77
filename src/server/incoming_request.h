#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace OrvikGames::Tamsic {

// The status with which a request is turned away that nobody can read, or that is too long.
struct HttpRefusal {
  int status;
};

// What a client of the web server sends.
struct IncomingRequest {
  std::string method, target;
  std::map<std::string, std::string> headers;  // by their names in lower case
  std::string body;
  // Whether the client wants the connection to stay for its next request.
  bool keeps_connection = true;

  // Takes the first request out of all that a client has sent, or nothing while a part of it is missing. Throws an
  // HttpRefusal.
  static std::optional<IncomingRequest> TakeFrom(std::string& input);

  // Empty if there is none.
  std::string Header(const std::string& name) const;
  // All decoded. The segments of "/store/v3/" are {"store", "v3", ""}; one may hold a slash of its own.
  std::string Path() const;
  std::vector<std::string> Segments() const;
  std::map<std::string, std::string> Query() const;
};

}  // namespace OrvikGames::Tamsic
