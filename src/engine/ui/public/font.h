#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/draw/typeface.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// A font file of the system, and those that stand in for the letters it lacks.
struct Font final : DataAsset<Font> {
  std::string file;
  std::vector<std::string> fallbacks;
  std::optional<Typeface> typeface;

  static void Describe(Fields<Font>& fields) { fields("file", &Font::file)("fallbacks", &Font::fallbacks); }
  void Complete() {
    std::vector<std::string> paths = fallbacks;
    paths.insert(paths.begin(), file);
    typeface.emplace(std::move(paths));
  }
};

}  // namespace OrvikGames::Tamsic
