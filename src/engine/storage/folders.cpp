/*
 * Works out where the program's files belong, from the given paths, the environment and the place
 * of the executable, without making any folder. A given home holds everything that is written;
 * otherwise logs go to the state folder and the rest to the data folder.
 */
#include "engine/storage/folders.h"

#include <cstdlib>

#include <pwd.h>
#include <unistd.h>

namespace OrvikGames::Tamsic {
namespace {

namespace fs = std::filesystem;

fs::path UserHome() {
  if (const char* const home = std::getenv("HOME"); home && *home) return home;
  const passwd* const user = getpwuid(getuid());
  return user ? user->pw_dir : "/";
}

// The folder that the user chose for this kind of data. A relative choice counts as none.
fs::path UserFolder(const char* variable, const char* usual) {
  const char* const chosen = std::getenv(variable);
  const fs::path folder = chosen ? chosen : "";
  return (folder.is_absolute() ? folder : UserHome() / usual) / "tamsic";
}

// For a program in /opt/game/bin this tries content in /opt/game/bin, /opt/game and /opt, but not
// in the root. If none exists, the path beside the program is returned all the same.
fs::path FindContent() {
  const fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
  for (fs::path folder = program; folder.has_relative_path(); folder = folder.parent_path()) {
    if (fs::is_directory(folder / "content")) return folder / "content";
  }
  return program / "content";
}

}  // namespace

Folders Folders::Find(const fs::path& home, const fs::path& packaged) {
  const fs::path data = home.empty() ? UserFolder("XDG_DATA_HOME", ".local/share") : fs::absolute(home);
  const fs::path state = home.empty() ? UserFolder("XDG_STATE_HOME", ".local/state") : data;
  return {.private_files = data / "private",
          .data = data / "data",
          .logs = state / "logs",
          .screenshots = data / "screenshots",
          .packaged = packaged.empty() ? FindContent() : fs::absolute(packaged)};
}

}  // namespace OrvikGames::Tamsic
