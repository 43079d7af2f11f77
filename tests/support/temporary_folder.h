/*
 * Creates a uniquely named folder and deletes it with its contents on destruction.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace OrvikGames::Tamsic {

// A folder of its own for one test.
class TemporaryFolder final {
 public:
  TemporaryFolder() {
    // mkdtemp overwrites the six X in place, so the name must be a writable string.
    std::string name = std::filesystem::temp_directory_path() / "tamsic-XXXXXX";
    path_ = mkdtemp(name.data());
  }
  // A copy would delete the same folder a second time.
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;
  ~TemporaryFolder() { std::filesystem::remove_all(path_); }

  const std::filesystem::path& Path() const { return path_; }

 private:
  std::filesystem::path path_;
};

}  // namespace OrvikGames::Tamsic
