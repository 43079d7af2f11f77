/*
 * Checks which addresses are let through and how they reach the desktop. The first test puts a
 * function in place of the desktop and collects what arrives; the second starts a real program,
 * found by way of PATH, and reads the arguments it has written down.
 */
#include "engine/device/link_opener.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

TEST(LinkOpener, OpensPagesLettersAndTheStoreButNothingElse) {
  std::vector<std::string> opened;
  const LinkOpener opener([&](const std::string& address) { opened.push_back(address); });
  const std::vector<std::string> allowed = {"https://orvik.games/terms?a=1&b=2#c", "HTTP://orvik.games",
                                            "mailto:help@orvik.games", "market://details?id=games.orvik.tamsic"};
  for (const std::string& address : allowed) opener.Open(address);
  // The scheme must stand at the very start and match as a whole, so a leading space or dash and
  // "httpsx" are refused. Its case doesn't matter, as HTTP above shows.
  for (const char* address : {"", "https", "file:///etc/passwd", "javascript:alert(1)", "/bin/sh", "--help",
                              "-https://orvik.games", " https://orvik.games", "httpsx://orvik.games"}) {
    opener.Open(address);
  }
  EXPECT_EQ(opened, allowed);
}

// In place of the desktop's own xdg-open, one that writes down its arguments.
TEST(LinkOpener, HandsTheAddressToTheDesktopAsOneArgument) {
  std::string folder = std::filesystem::temp_directory_path() / "link_opener_XXXXXX";
  ASSERT_NE(mkdtemp(folder.data()), nullptr);
  const std::string program = folder + "/xdg-open", arguments = folder + "/arguments";
  // The script puts each argument in brackets, so an address split in two would show as <a><b>.
  // Moving the finished file into place keeps the loop below from reading half of it. The stream
  // closes at the end of the statement, as Linux won't run a file still open for writing.
  std::ofstream(program) << "#!/bin/sh\nprintf '<%s>' \"$@\" >" << arguments << ".new && mv " << arguments << ".new "
                         << arguments << '\n';
  std::filesystem::permissions(program, std::filesystem::perms::owner_all);
  setenv("PATH", (folder + ':' + std::getenv("PATH")).c_str(), 1);

  const std::string address = "https://orvik.games/$(id)?a=1&b='2 3'; echo `id` \"*\"";
  LinkOpener().Open(address);
  // The program runs on its own, so its file is awaited for up to ten seconds.
  for (int i = 0; i < 1000 && !std::filesystem::exists(arguments); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  std::ifstream file(arguments);
  EXPECT_EQ(std::string(std::istreambuf_iterator<char>(file), {}), '<' + address + '>');
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
