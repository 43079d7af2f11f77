#include <cstdio>

#include "server/art/live_art.h"

// Draws the live art of the local server into a folder: to look at it, or to package it with the client.
int main(int count, char** arguments) try {
  using namespace OrvikGames::Tamsic;
  if (count < 2 || count > 3) return std::fputs("Usage: tamsic-art FOLDER [FILTER]\n", stderr), 2;

  Art::Files files = Art::Catalogue();
  if (count == 3)
    std::erase_if(files, [&](const auto& file) { return file.first.find(arguments[2]) == std::string::npos; });
  Art::WritePackage(files, arguments[1]);
  std::printf("%zu files are in %s\n", files.size(), arguments[1]);
} catch (const std::exception& error) {
  std::fprintf(stderr, "tamsic-art: %s\n", error.what());
  return 1;
}
