#include "partial_file.h"

#include <cerrno>
#include <mutex>
#include <set>
#include <system_error>

namespace OrvikGames::Tamsic {
namespace {

// Two transfers to one target must not write into the same file. The first free name is taken, so that what a killed
// program has left behind is overwritten when the file is fetched again.
Shared<const std::string> TakeName(const std::string& target) {
  static std::mutex mutex;
  static std::set<std::string> taken;
  const std::lock_guard lock(mutex);
  for (int number = 1;; ++number) {
    const auto [name, is_free] = taken.insert(target + ".part" + std::to_string(number));
    if (!is_free) continue;
    return {&*name, [name = name](const std::string*) {
              const std::lock_guard lock(mutex);
              taken.erase(name);
            }};
  }
}

}  // namespace

PartialFile::PartialFile(const std::string& target)
    : target_(target), name_(TakeName(target)), path_(*name_), file_(nullptr, &std::fclose) {
  if (target_.has_parent_path()) std::filesystem::create_directories(target_.parent_path());
  file_.reset(std::fopen(path_.c_str(), "wb"));
  if (!file_) Fail();
}

PartialFile::~PartialFile() {
  file_.reset();
  std::error_code ignored;
  std::filesystem::remove(path_, ignored);
}

void PartialFile::Write(std::string_view bytes) {
  if (std::fwrite(bytes.data(), 1, bytes.size(), file_.get()) != bytes.size()) Fail();
}

void PartialFile::Complete() {
  // A full disc may show only now, when the last bytes leave the buffer.
  if (std::fclose(file_.release()) != 0) Fail();
  std::filesystem::rename(path_, target_);
}

void PartialFile::Fail() const {
  throw std::filesystem::filesystem_error("cannot write", path_, std::error_code(errno, std::generic_category()));
}

}  // namespace OrvikGames::Tamsic
