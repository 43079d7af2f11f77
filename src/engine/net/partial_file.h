#pragma once

#include <cstdio>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// A file that takes the place of its target only once it is complete; until then, destroying it removes it. Its
// operations throw what stands in their way.
class PartialFile {
 public:
  // Makes the folder if need be.
  explicit PartialFile(const std::string& target);
  ~PartialFile();
  PartialFile(const PartialFile&) = delete;
  PartialFile& operator=(const PartialFile&) = delete;

  void Write(std::string_view bytes);
  void Complete();

 private:
  [[noreturn]] void Fail() const;

  const std::filesystem::path target_;
  const Shared<const std::string> name_;  // taken for as long as this lives
  const std::filesystem::path path_;
  std::unique_ptr<std::FILE, decltype(&std::fclose)> file_;
};

}  // namespace OrvikGames::Tamsic
