/*
 * Turns addresses into the URLs that go out, splits them with curl's parser and works out the
 * request that follows a redirect. What reads an address passes it through ToUrl() first, so a
 * bare path is parsed as a "file:" address and ends up with an empty origin. Redirect() compares
 * the origins of the old and the new address to decide which headers and whether a body may travel
 * on.
 */
#include "address.h"

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <utility>

#include <curl/curl.h>

#include "engine/text/letter_case.h"
#include "engine/text/percent.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view never_in_address = "\"<>\\^`{|}";
// In a path these last three are part of a file's name; in a full address they already have their
// meaning and stay.
constexpr std::string_view never_in_path = "\"<>\\^`{|}%?#";

// Of an address that cannot be read, every part is empty.
class ParsedUrl {
 public:
  explicit ParsedUrl(const std::string& address)
      : is_valid_(curl_url_set(url_.get(), CURLUPART_URL, ToUrl(address).c_str(), 0) == CURLUE_OK) {}

  std::string Get(CURLUPart part) const {
    char* text = nullptr;
    if (is_valid_) curl_url_get(url_.get(), part, &text, CURLU_DEFAULT_PORT);
    const std::unique_ptr<char, decltype(&curl_free)> owner(text, &curl_free);
    return text ? text : "";
  }

 private:
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url_{curl_url(), &curl_url_cleanup};
  const bool is_valid_;
};

// What may go to a host that the request was not meant for. Any other header could carry a session.
bool IsHarmless(const HttpHeaders::Header& header) {
  static const HttpHeaders harmless = {{"Accept", ""},   {"Accept-Encoding", ""}, {"Accept-Language", ""},
                                       {"If-Match", ""}, {"If-None-Match", ""},   {"User-Agent", ""}};
  return harmless.Find(header.name) != nullptr;
}

}  // namespace

std::string ToUrl(const std::string& address) {
  const std::string_view scheme = std::string_view(address).substr(0, address.find(':'));
  for (const char* const known : {"http", "https", "file"}) {
    // Without a colon the scheme is the whole address, so a file that is called "http" is still
    // taken for a path.
    if (scheme != address && EqualsInAnyCase(scheme, known)) return PercentEncode(address, never_in_address);
  }
  return "file://" + PercentEncode(std::filesystem::absolute(address).string(), never_in_path);
}

bool IsWebAddress(const std::string& address) {
  // An empty address ends here, before ToUrl() would treat it as a path.
  return !address.empty() && !Origin::Of(address).IsEmpty();
}

std::string PathAndQueryOf(const std::string& address) {
  if (!IsWebAddress(address)) throw std::invalid_argument("'" + address + "' is no web address.");
  const ParsedUrl url(address);
  const std::string query = url.Get(CURLUPART_QUERY);
  return url.Get(CURLUPART_PATH) + (query.empty() ? "" : "?" + query);
}

Origin Origin::Of(const std::string& address) {
  const ParsedUrl url(address);
  Origin origin{url.Get(CURLUPART_SCHEME), url.Get(CURLUPART_HOST), url.Get(CURLUPART_PORT)};
  return origin.scheme == "http" || origin.scheme == "https" ? origin : Origin();
}

WebRequest Redirect(WebRequest request, int status, std::string new_address) {
  const Origin origin = Origin::Of(new_address);
  if (origin.IsEmpty()) throw std::runtime_error("The server redirects to something that is no web address.");
  // A PUT answered with 302 stays a PUT and keeps its body; 307 and 308 change no method at all.
  if ((status == 303 && request.method != "HEAD") || (status < 303 && request.method == "POST")) {
    request.method = "GET";
    request.body.clear();
  }
  // This follows the change of method: a POST that gets 303 has lost its body by now and may go to
  // another host, while one that gets 307 throws.
  if (origin != Origin::Of(request.address)) {
    if (!request.body.empty()) throw std::runtime_error("The server redirects what was sent to another host.");
    HttpHeaders kept;
    for (const auto& header : std::exchange(request.headers, {})) {
      if (IsHarmless(header)) kept.Set(header.name, header.value);
    }
    request.headers = std::move(kept);
  }
  request.address = std::move(new_address);
  return request;
}

}  // namespace OrvikGames::Tamsic
