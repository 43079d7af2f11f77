#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "app/game.h"

namespace OrvikGames::Tamsic {

struct CommandLine {
  EngineOptions engine;
  GameOptions game = {.has_lively_extras = true};
  std::optional<int> frames;
  std::filesystem::path screenshot;
  bool wants_help = false;

  // Without the name of the program. Throws std::invalid_argument with a sentence for the user.
  static CommandLine Parse(std::span<const std::string_view> arguments);
  static std::string Help();
};

}  // namespace OrvikGames::Tamsic
