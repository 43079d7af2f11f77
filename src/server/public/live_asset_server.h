#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "server/art/live_art.h"

namespace OrvikGames::Tamsic {

// The files below "/LiveAssets/", and their manifest. Any thread may call.
class LiveAssetServer final {
 public:
  struct Answer {
    int status = 200;
    std::string body, etag;
  };

  // A client that names a version gets that one or none.
  Answer Get(std::string_view name, std::string_view if_match = {});

  // Adds a file or replaces it; with none, takes it away.
  void Publish(const std::string& name, std::optional<Art::File> file);

 private:
  // It begins with the art of the world, but not before somebody asks.
  Art::Files& Files();
  std::string Manifest();

  std::mutex mutex_;
  std::optional<Art::Files> files_;
};

}  // namespace OrvikGames::Tamsic
