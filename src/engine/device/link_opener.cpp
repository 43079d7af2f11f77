#include "engine/device/link_opener.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <system_error>
#include <thread>
#include <utility>

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/log/log.h"
#include "engine/text/letter_case.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::array<std::string_view, 4> schemes = {"http", "https", "mailto", "market"};

bool IsAllowed(std::string_view address) {
  const auto colon = address.find(':');
  if (colon == address.npos) return false;
  return std::any_of(schemes.begin(), schemes.end(),
                     [&](std::string_view scheme) { return EqualsInAnyCase(address.substr(0, colon), scheme); });
}

// Starts xdg-open with the address as an argument of its own. It gets neither our files, lest a browser keeps a port
// open after we have ended, nor the signals of our terminal.
pid_t StartDesktopOpener(const std::string& address) {
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

  std::string program = "xdg-open", argument = address;
  char* const arguments[] = {program.data(), argument.data(), nullptr};
  pid_t child = 0;
  const int error = posix_spawnp(&child, program.c_str(), &files, &attributes, arguments, environ);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  if (error != 0) throw std::system_error(error, std::generic_category(), program);
  return child;
}

void OpenOnDesktop(const std::string& address) {
  const pid_t child = StartDesktopOpener(address);
  // On some desktops it runs for as long as the browser.
  std::thread([address, child] {
    int status = 0;
    waitpid(child, &status, 0);
    if (status != 0) Log::ErrorFormat("LinkOpener: The desktop could not open '{0}'.", address);
  }).detach();
}

}  // namespace

LinkOpener::LinkOpener() : LinkOpener(OpenOnDesktop) {}

LinkOpener::LinkOpener(Launch launch) : launch_(std::move(launch)) {}

void LinkOpener::Open(const std::string& address) const {
  if (!IsAllowed(address)) {
    Log::ErrorFormat("LinkOpener::Open: Refused to open '{0}'.", address);
    return;
  }
  Log::Guard([&] { launch_(address); });
}

}  // namespace OrvikGames::Tamsic
