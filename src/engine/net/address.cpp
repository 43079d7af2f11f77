#include "address.h"

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <utility>

#include <curl/curl.h>

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view never_in_address = "\"<>\\^`{|}";
constexpr std::string_view never_in_path = "\"<>\\^`{|}%?#";

std::string Escape(std::string_view text, std::string_view unsafe) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string result;
  for (const unsigned char c : text) {
    if (c > ' ' && c < 0x7f && unsafe.find(c) == unsafe.npos) {
      result += static_cast<char>(c);
    } else {
      result.append({'%', digits[c >> 4], digits[c & 15]});
    }
  }
  return result;
}

// What may go to a host that the request was not meant for. Any other header could carry a session.
bool IsHarmless(const HttpHeaders::Header& header) {
  static const HttpHeaders harmless = {{"Accept", ""},   {"Accept-Encoding", ""}, {"Accept-Language", ""},
                                       {"If-Match", ""}, {"If-None-Match", ""},   {"User-Agent", ""}};
  return harmless.Find(header.name) != nullptr;
}

}  // namespace

std::string ToUrl(const std::string& address) {
  for (const char* const scheme : {"http:", "https:", "file:"}) {
    if (address.starts_with(scheme)) return Escape(address, never_in_address);
  }
  return "file://" + Escape(std::filesystem::absolute(address).string(), never_in_path);
}

Origin Origin::Of(const std::string& address) {
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), &curl_url_cleanup);
  if (curl_url_set(parsed.get(), CURLUPART_URL, ToUrl(address).c_str(), 0) != CURLUE_OK) return {};
  const auto part = [&](CURLUPart part) {
    char* text = nullptr;
    curl_url_get(parsed.get(), part, &text, CURLU_DEFAULT_PORT);
    const std::unique_ptr<char, decltype(&curl_free)> owner(text, &curl_free);
    return std::string(text ? text : "");
  };
  Origin origin{part(CURLUPART_SCHEME), part(CURLUPART_HOST), part(CURLUPART_PORT)};
  return origin.scheme == "http" || origin.scheme == "https" ? origin : Origin();
}

bool Origin::IsThisDevice() const {
  return host == "localhost" || host == "127.0.0.1" || host == "[::1]";
}

WebRequest Redirect(WebRequest request, int status, std::string new_address) {
  const Origin origin = Origin::Of(new_address);
  if (origin.IsEmpty()) throw std::runtime_error("The server redirects to something that is no web address.");
  if ((status == 303 && request.method != "HEAD") || (status < 303 && request.method == "POST")) {
    request.method = "GET";
    request.body.clear();
  }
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
