/*
 * Turns the program's arguments into a CommandLine, and writes the help from the same table. Parse
 * looks each argument up in options by its exact name, takes the next argument as its value if the
 * entry asks for one, and lets the entry's apply function store the result. An unknown option, a
 * missing value or a refused count, size or player throws std::invalid_argument, so no half-read
 * CommandLine is returned.
 */
#include "app/command_line.h"

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <vector>

#include "engine/records/name_matching.h"
#include "engine/text/format.h"
#include "engine/text/parse_number.h"
#include "engine/text/split.h"
#include "server/backend/backend.h"

namespace OrvikGames::Tamsic {
namespace {

int ParseCount(std::string_view text, int greatest) {
  // Text that is no number becomes 0, which is below the least count, so '0' and 'abc' are refused
  // with the same message.
  const int count = ParseNumber<int>(text).value_or(0);
  if (count < 1 || count > greatest) {
    throw std::invalid_argument(Format("Expected a number from 1 to {0}, not '{1}'.", greatest, text));
  }
  return count;
}

Vec2 ParseSize(std::string_view text) {
  const auto sides = Split(text, 'x');
  if (sides.size() != 2) throw std::invalid_argument(Format("Expected a size such as 540x960, not '{0}'.", text));
  const auto side = [](std::string_view digits) {
    return static_cast<float>(ParseCount(digits, Pixels::greatest_size));
  };
  return {side(sides[0]), side(sides[1])};
}

std::string ParsePlayer(std::string_view name) {
  if (std::ranges::count(LocalPlayers::all, name) == 0) {
    throw std::invalid_argument(UnknownName("player", name, LocalPlayers::all));
  }
  return std::string(name);
}

// An entry with an empty value is a switch; otherwise value is the placeholder in the help, and
// Parse demands an argument for it. The apply functions capture nothing, so they convert to plain
// function pointers.
struct Option {
  std::string_view name, value, help;
  void (*apply)(CommandLine& line, std::string_view value);
};

constexpr Option options[] = {
    {"--headless", "", "runs without a display and without sound",
     [](CommandLine& line, std::string_view) { line.engine.headless = line.game.is_unattended = true; }},
    {"--size", "WxH", "the size of the screen, in pixels",
     [](CommandLine& line, std::string_view value) { line.engine.size = ParseSize(value); }},
    {"--frames", "N", "quits after so many frames",
     [](CommandLine& line, std::string_view value) {
       line.frames = ParseCount(value, std::numeric_limits<int>::max());
     }},
    {"--screenshot", "FILE", "writes the last frame as a PNG file",
     [](CommandLine& line, std::string_view value) { line.screenshot = value; }},
    {"--data", "DIR", "keeps all of the player's files in this folder",
     [](CommandLine& line, std::string_view value) { line.engine.data_folder = value; }},
    {"--player", "WHO",
     "begins an empty data folder as new, tutorial, graduate, past, solo, mate or deletion, without asking",
     [](CommandLine& line, std::string_view value) { line.game.player = ParsePlayer(value); }},
    {"--days-ahead", "N", "sets the local server's clock so many days ahead, for good: events end, and others begin",
     [](CommandLine& line, std::string_view value) { line.game.days_ahead = ParseCount(value, 10'000); }},
    {"--legacy-battles", "", "has the local server run its battles in the first generation of the protocol",
     [](CommandLine& line, std::string_view) { line.game.legacy_battles = true; }},
    {"--config", "JSON", "lays this over the configuration; {\"debug\":true} turns the game's log on",
     [](CommandLine& line, std::string_view value) { line.game.config_overrides.documents.emplace_back(value); }},
    {"--scene", "NAME", "goes to this scene in place of the menu, such as VisualTool, ScreenViewer or CardPictures",
     [](CommandLine& line, std::string_view value) {
       // Becomes one more configuration document, such as {"initialScene":"VisualTool"}, in the
       // same list as those of --config and in the order given.
       const Json::Object config = {{"initialScene", std::string(value)}};
       line.game.config_overrides.documents.push_back(ToText(Json(config)));
     }},
    {"--help", "", "tells this", [](CommandLine& line, std::string_view) { line.wants_help = true; }},
};

}  // namespace

CommandLine CommandLine::Parse(std::span<const std::string_view> arguments) {
  CommandLine line;
  for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
    const Option* const option = std::ranges::find(options, *argument, &Option::name);
    if (option == std::end(options)) {
      std::vector<std::string_view> names;
      for (const Option& known : options) names.push_back(known.name);
      throw std::invalid_argument(UnknownName("option", *argument, names));
    }
    // The increment moves on to the value, and the end is checked before the value is looked at,
    // so a last '--size' is refused without reading past the arguments. The value is taken as it
    // stands: '--data --headless' names a folder '--headless'.
    if (!option->value.empty() && (++argument == arguments.end() || argument->empty())) {
      throw std::invalid_argument(Format("Expected {0} {1}.", option->name, option->value));
    }
    // For a switch this still is the option's own name, which its function ignores.
    option->apply(line, *argument);
  }
  return line;
}

std::string CommandLine::Help() {
  std::string help = "Usage: tamsic [OPTION...]\n\n";
  for (const Option& option : options) {
    std::string usage = Format("  {0} {1}", option.name, option.value);
    // Lines the help texts up: '  --size WxH' has 12 characters and gets 10 spaces. A usage of
    // more than 22 would be cut off; the longest now has 19.
    usage.resize(22, ' ');
    help += Format("{0}{1}\n", usage, option.help);
  }
  return help;
}

}  // namespace OrvikGames::Tamsic
