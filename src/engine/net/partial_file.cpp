#include "partial_file.h"

#include <atomic>
#include <cerrno>
#include <system_error>

namespace OrvikGames::Tamsic {
namespace {

// Two transfers to one target must not write into the same file.
std::string NextName(const std::string& target) {
  static std::atomic<unsigned> count = 0;
  return target + ".part" + std::to_string(++count);
}

}  // namespace

PartialFile::PartialFile(const std::string& target)
    : target_(target), path_(NextName(target)), file_(nullptr, &std::fclose) {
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
