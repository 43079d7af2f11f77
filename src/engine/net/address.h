#pragma once

#include <string>
#include <string_view>

#include "engine/net/http.h"

namespace OrvikGames::Tamsic {

// The address in the form that goes out. Paths of files become "file:" addresses. What an address cannot hold is
// escaped: texts of the player end up in queries.
std::string ToUrl(const std::string& address);

// Who is talked to at a web address.
struct Origin {
  std::string scheme, host, port;

  // Anything but a web address has an empty one.
  static Origin Of(const std::string& address);

  bool IsEmpty() const { return scheme.empty(); }
  bool operator==(const Origin&) const = default;
};

// The request that follows when the server answers with a redirect. Another origin sees neither the body nor headers
// that could hold a secret. Throws std::runtime_error if that leaves nothing to send.
WebRequest Redirect(WebRequest request, int status, std::string new_address);

}  // namespace OrvikGames::Tamsic
