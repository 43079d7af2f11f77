#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "assets/i_asset_cache.h"

namespace OrvikGames::Tamsic {

// A server may offer a picture in several formats, under names that differ in their endings. A device takes one.
struct ImageSuffixes {
  // All such endings, the best first, and those of them that this device can use.
  std::vector<std::string_view> to_filter = {".png"}, supported = {".png"};

  // Without such an ending.
  std::string BaseName(std::string_view filename) const;

  // The files that can stand for this one.
  std::vector<std::string> Candidates(const std::string& filename) const;

  // Of each picture the best file, and all other files.
  AssetEntries Choose(const AssetEntries& entries) const;
};

}  // namespace OrvikGames::Tamsic
