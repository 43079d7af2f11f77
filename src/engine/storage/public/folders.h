#pragma once

#include <filesystem>

namespace OrvikGames::Tamsic {

// Where the program keeps its files. A folder is made when something is first written to it.
struct Folders {
  std::filesystem::path private_files;  // settings, tokens, the running battle
  std::filesystem::path data;           // downloads, and what else outlives a run
  std::filesystem::path logs;
  std::filesystem::path screenshots;
  std::filesystem::path packaged;  // what comes with the program; only read

  // Everything that is written goes below `home`, or without one to the usual places of the user. Without `packaged`,
  // that is the nearest folder "content" from the program upwards.
  static Folders Find(const std::filesystem::path& home = {}, const std::filesystem::path& packaged = {});
};

}  // namespace OrvikGames::Tamsic
