#include <csignal>
#include <cstdio>
#include <exception>
#include <string>
#include <string_view>

#include "server/local_server.h"

// The local server on its own, for several clients to meet in.
int main(int count, char** arguments) try {
  using namespace OrvikGames::Tamsic;

  const bool is_ahead = count == 5 && arguments[3] == std::string_view("--days-ahead");
  if (count != 3 && !is_ahead) return std::fputs("Usage: tamsic-server PORT STATE-FILE [--days-ahead N]\n", stderr), 2;
  // Before there are threads, which take over the mask.
  sigset_t endings;
  sigemptyset(&endings);
  sigaddset(&endings, SIGINT);
  sigaddset(&endings, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);

  const BackendOptions options = {.state_file = std::filesystem::absolute(arguments[2]),
                                  .days_ahead = is_ahead ? std::stoi(arguments[4]) : 0,
                                  .has_lively_extras = true};
  const LocalServer server(options, std::stoi(arguments[1]));
  std::printf("Listening on %s\n", server.Address().c_str());
  std::fflush(stdout);
  int ending = 0;
  sigwait(&endings, &ending);
} catch (const std::exception& error) {
  std::fprintf(stderr, "tamsic-server: %s\n", error.what());
  return 1;
}
