#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/net/http.h"
#include "engine/reactive/reactive.h"
#include "engine/tasks/workers.h"

namespace OrvikGames::Tamsic {

// The bytes of a file are not to be had.
struct UnreadableFile : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Whether it takes a request to read what is there.
bool IsAddress(std::string_view location);

// Throws UnreadableFile.
std::string ReadAssetFile(const std::string& path);

// As UTF-8, which it is taken for unless it begins with the byte-order mark of another encoding.
std::string DecodeText(std::string_view bytes);

// Reads and decodes files away from the main thread.
class AssetReader final {
 public:
  AssetReader(IHttpClient& http, Workers& workers) : http_(http), workers_(workers) {}

  // Begins at once. Yields what `decode` makes of the bytes on a worker; fails with UnreadableFile, or with what it
  // throws. The result is the subscriber's to take.
  template <class Decode, class Result = std::invoke_result_t<Decode, std::string_view>>
  Observable<Shared<Result>> Read(const std::string& location, Decode decode) const {
    const auto decoded = [decode](std::string_view bytes) { return std::make_shared<Result>(decode(bytes)); };
    if (!IsAddress(location)) return workers_.Run([=] { return decoded(ReadAssetFile(location)); });
    return Fetch(location) | FlatMap([decoded, workers = &workers_](const Shared<const HttpResponse>& response) {
             return workers->Run([=] { return decoded(response->body); });
           });
  }

 private:
  Observable<Shared<const HttpResponse>> Fetch(const std::string& address) const;

  IHttpClient& http_;
  Workers& workers_;
};

}  // namespace OrvikGames::Tamsic
