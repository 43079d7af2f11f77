#include <cstdio>
#include <exception>
#include <string_view>
#include <vector>

#include <malloc.h>

#include "app/command_line.h"
#include "app/game.h"
#include "engine/storage/files.h"

int main(int count, char** arguments) try {
  using namespace OrvikGames::Tamsic;

  // Each thread would keep free memory of its own, and the game has many threads that rest.
  mallopt(M_ARENA_MAX, 2);
  const auto line = CommandLine::Parse(std::vector<std::string_view>(arguments + 1, arguments + count));
  if (line.wants_help) return std::fputs(CommandLine::Help().c_str(), stdout) < 0;

  Engine engine(TamsicGame(line.game), line.engine);
  engine.Run(line.frames);
  if (!line.screenshot.empty()) WriteFile(std::filesystem::absolute(line.screenshot), EncodePng(engine.Capture()));
} catch (const std::exception& error) {
  std::fprintf(stderr, "tamsic: %s\n", error.what());
  return 1;
}
