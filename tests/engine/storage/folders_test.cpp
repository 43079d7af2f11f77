/*
 * Checks where the folders of the user are placed, first from environment variables and then from
 * paths handed to Find. The helper class changes the environment of the process for one scope and
 * restores it, so that tests do not affect each other.
 */
#include "engine/storage/folders.h"

#include <cstdlib>
#include <map>
#include <string>

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

// Sets variables of the environment, and puts the former ones back.
class Environment final {
 public:
  explicit Environment(const std::map<std::string, std::string>& variables) {
    for (const auto& [name, value] : variables) {
      const char* const former = std::getenv(name.c_str());
      // An unset variable is remembered as an empty text, which the destructor takes as the sign
      // to unset it again.
      former_[name] = former ? former : "";
      setenv(name.c_str(), value.c_str(), 1);
    }
  }
  ~Environment() {
    for (const auto& [name, value] : former_) {
      value.empty() ? unsetenv(name.c_str()) : setenv(name.c_str(), value.c_str(), 1);
    }
  }

 private:
  std::map<std::string, std::string> former_;
};

TEST(Folders, LieInTheUsualPlacesOfTheUser) {
  // The relative XDG_DATA_HOME is passed over for .local/share under HOME, while the absolute
  // XDG_STATE_HOME is used, so data and logs end up under different roots.
  const Environment environment({{"HOME", "/home/ada"}, {"XDG_DATA_HOME", "relative"}, {"XDG_STATE_HOME", "/state"}});
  const Folders folders = Folders::Find();
  EXPECT_EQ(folders.private_files, "/home/ada/.local/share/tamsic/private");
  EXPECT_EQ(folders.data, "/home/ada/.local/share/tamsic/data");
  EXPECT_EQ(folders.screenshots, "/home/ada/.local/share/tamsic/screenshots");
  EXPECT_EQ(folders.logs, "/state/tamsic/logs");
}

TEST(Folders, MoveTogether) {
  // The first path becomes the root of everything written, logs included; the second is taken
  // unchanged for the packaged content.
  const Folders folders = Folders::Find("/tmp/run", "/opt/tamsic/content");
  EXPECT_EQ(folders.private_files, "/tmp/run/private");
  EXPECT_EQ(folders.data, "/tmp/run/data");
  EXPECT_EQ(folders.screenshots, "/tmp/run/screenshots");
  EXPECT_EQ(folders.logs, "/tmp/run/logs");
  EXPECT_EQ(folders.packaged, "/opt/tamsic/content");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
