/*
 * Runs a LocalServer as a process of its own: it reads the arguments, starts the server, prints
 * its address and then sleeps until SIGINT or SIGTERM arrives. Wrong arguments end it with status
 * 2 and the usage, other exceptions with status 1.
 */
#include <csignal>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <span>
#include <stdexcept>
#include <string_view>

#include <malloc.h>

#include "engine/text/parse_number.h"
#include "server/local_server.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char usage[] = "Usage: tamsic-server PORT STATE-FILE [--days-ahead N] [--legacy-battles]";
constexpr int last_port = 65'535, most_days = 10'000;

// What is no number becomes -1 and so fails the same check as a negative one.
int ParseCount(std::string_view text, int greatest) {
  const int count = ParseNumber<int>(text).value_or(-1);
  if (count < 0 || count > greatest) throw std::invalid_argument(usage);
  return count;
}

BackendOptions ParseOptions(std::span<const char* const> words) {
  BackendOptions options = {.has_lively_extras = true};
  for (auto word = words.begin(); word != words.end(); ++word) {
    if (*word == std::string_view("--legacy-battles")) {
      options.battle_generation = Generation::First;
    } else if (*word == std::string_view("--days-ahead") && ++word != words.end()) {
      // The condition above has already stepped on to the value; if there is none, the usage is
      // thrown instead.
      options.days_ahead = ParseCount(*word, most_days);
    } else {
      throw std::invalid_argument(usage);
    }
  }
  return options;
}

}  // namespace
}  // namespace OrvikGames::Tamsic

// The local server on its own, for several clients to meet in.
int main(int count, char** arguments) try {
  using namespace OrvikGames::Tamsic;

  // As in the client: each thread would keep free memory of its own.
  mallopt(M_ARENA_MAX, 2);
  if (count < 3) throw std::invalid_argument(usage);
  BackendOptions options = ParseOptions(std::span(arguments, count).subspan(3));
  options.state_file = std::filesystem::absolute(arguments[2]);
  const int port = ParseCount(arguments[1], last_port);

  // Before there are threads, which take over the mask.
  sigset_t endings;
  sigemptyset(&endings);
  sigaddset(&endings, SIGINT);
  sigaddset(&endings, SIGTERM);
  // sigwait needs the signals blocked; otherwise they would end the process before the server is
  // destroyed.
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);

  const LocalServer server(options, port);
  std::printf("Listening on %s\n", server.Address().c_str());
  // Output to a pipe is buffered, so without this a program that waits for the address would not
  // see it.
  std::fflush(stdout);
  int ending = 0;
  sigwait(&endings, &ending);
} catch (const std::invalid_argument& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 2;
} catch (const std::exception& error) {
  std::fprintf(stderr, "tamsic-server: %s\n", error.what());
  return 1;
}
