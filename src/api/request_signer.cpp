/*
 * Computes an HMAC-SHA1 over the method, the path with its query, the date and chosen headers, and
 * puts it into "admin-auth" with the access key and the names of those headers. None of the signed
 * parts may change afterwards, or the signature no longer matches.
 */
#include "request_signer.h"

#include <map>

#include "engine/text/base64.h"
#include "engine/text/format.h"
#include "engine/text/letter_case.h"
#include "engine/text/sha1.h"
#include "foundation/requests/i_http_request.h"

namespace OrvikGames::Tamsic {

void RequestSigner::SignRequest(const std::string& api_root, IHttpRequest& request, std::string_view access_key,
                                std::string_view secret_access_key, Instant now) {
  // The header and the signed text share this one string, so they cannot differ.
  const std::string date = Instant::FromUnixSeconds(now.UnixSeconds()).ToUtcText();
  request.headers.Set("date", date);

  std::string names;                                  // in the order of the request
  std::map<std::string, std::string> signed_headers;  // in the order of the alphabet
  for (const auto& [given_name, value] : request.headers) {
    const std::string name = LowerCased(given_name);
    if (name != "content-md5" && name != "content-type" && !name.starts_with("zvk-")) continue;
    // If "zvk-b" comes before "content-type" in the request, names reads "zvk-b,content-type",
    // while the signed text has content-type first.
    names += names.empty() ? name : "," + name;
    signed_headers[name] = value;
  }

  std::string text = Format("ZVK\n{0} {1}\n{2}\n", request.method, PathAndQueryOf(api_root + request.uri), date);
  for (const auto& [name, value] : signed_headers) text += Format("{0}:{1}\n", name, value);
  const std::string signature = ToBase64(HmacSha1(secret_access_key, text));
  request.headers.Set("admin-auth", Format("ZVK {0}:{1}:{2}", access_key, signature, names));
}

}  // namespace OrvikGames::Tamsic
