/*
 * Carries one text as an asset; it is set on construction and stays constant.
 */
#pragma once

#include <string>
#include <utility>

#include "engine/content/asset.h"

namespace OrvikGames::Tamsic {

struct TextAsset final : Asset {
  explicit TextAsset(std::string text) : text(std::move(text)) {}

  // In UTF-8.
  const std::string text;
};

}  // namespace OrvikGames::Tamsic
