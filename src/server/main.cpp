#include <csignal>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>

#include "server/local_server.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char usage[] = "Usage: tamsic-server PORT STATE-FILE [--days-ahead N] [--legacy-battles]\n";

// Returns whether these are options that there are.
bool Apply(std::span<char* const> arguments, BackendOptions& options) {
  for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
    if (*argument == std::string_view("--legacy-battles")) {
      options.battle_generation = Generation::First;
    } else if (*argument == std::string_view("--days-ahead") && ++argument != arguments.end()) {
      options.days_ahead = std::stoi(*argument);
    } else {
      return false;
    }
  }
  return true;
}

}  // namespace
}  // namespace OrvikGames::Tamsic

// The local server on its own, for several clients to meet in.
int main(int count, char** arguments) try {
  using namespace OrvikGames::Tamsic;

  BackendOptions options = {.has_lively_extras = true};
  if (count < 3 || !Apply(std::span(arguments, count).subspan(3), options)) return std::fputs(usage, stderr), 2;
  options.state_file = std::filesystem::absolute(arguments[2]);
  // Before there are threads, which take over the mask.
  sigset_t endings;
  sigemptyset(&endings);
  sigaddset(&endings, SIGINT);
  sigaddset(&endings, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);

  const LocalServer server(options, std::stoi(arguments[1]));
  std::printf("Listening on %s\n", server.Address().c_str());
  std::fflush(stdout);
  int ending = 0;
  sigwait(&endings, &ending);
} catch (const std::exception& error) {
  std::fprintf(stderr, "tamsic-server: %s\n", error.what());
  return 1;
}
