/*
 * Reads, replaces, finds and lists files with blocking system calls, and turns their errors into
 * exceptions that name the path. A write fills a locked draft beside the target, synchronises it
 * and renames it over the target, so a reader meets the old content or the new. Locks belong to a
 * Descriptor and end when it closes, which is why it must live as long as the step it protects.
 */
#include "engine/storage/files.h"

#include <algorithm>
#include <cerrno>
#include <stdexcept>
#include <system_error>
#include <utility>

#include <fcntl.h>
#include <fnmatch.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace OrvikGames::Tamsic {
namespace {

namespace fs = std::filesystem;

constexpr mode_t private_file = 0600;
constexpr mode_t private_folder = 0700;

// Takes the reason from errno, so no other system call may come between the failure and this one.
[[noreturn]] void Fail(const char* what, const fs::path& file) {
  throw fs::filesystem_error(what, file, std::error_code(errno, std::generic_category()));
}

// ENOTDIR counts too: nothing can exist below a path whose parent is a plain file.
bool IsMissing(int error) {
  return error == ENOENT || error == ENOTDIR;
}

// Calls again what a signal has interrupted.
template <class Call>
auto Complete(Call call) {
  auto result = call();
  while (result < 0 && errno == EINTR) result = call();
  return result;
}

// Owns one descriptor and closes it once; a moved-from one holds -1. A failed open does not throw,
// so callers check IsOpen() while errno still tells the reason.
class Descriptor final {
 public:
  Descriptor(const fs::path& file, int flags)
      : number_(Complete([&] { return open(file.c_str(), flags | O_CLOEXEC, private_file); })) {}
  Descriptor(Descriptor&& other) noexcept : number_(std::exchange(other.number_, -1)) {}
  ~Descriptor() {
    if (IsOpen()) close(number_);
  }

  bool IsOpen() const { return number_ >= 0; }
  int Number() const { return number_; }

 private:
  int number_;
};

// Compares inode numbers, and is false as well when the path leads nowhere any more, as after a
// rename.
bool IsStillAt(const fs::path& file, const Descriptor& descriptor) {
  struct stat opened {};
  struct stat present {};
  return fstat(descriptor.Number(), &opened) == 0 && stat(file.c_str(), &present) == 0 &&
         opened.st_ino == present.st_ino;
}

// Opens the draft of a file, empty and for this writer alone. Its name is always the same, so that a crash leaves no
// more than one behind. A writer who had to wait finds that it has become the file itself, and begins another.
Descriptor OpenDraft(const fs::path& draft) {
  for (;;) {
    // Not emptied on opening, because another writer may still be filling this draft. That waits
    // until the lock is held.
    Descriptor opened(draft, O_WRONLY | O_CREAT);
    if (!opened.IsOpen() || Complete([&] { return flock(opened.Number(), LOCK_EX); }) < 0) Fail("cannot write", draft);
    if (!IsStillAt(draft, opened)) continue;
    if (ftruncate(opened.Number(), 0) < 0) Fail("cannot write", draft);
    return opened;
  }
}

void WriteAll(const Descriptor& draft, std::string_view bytes, const fs::path& file) {
  while (!bytes.empty()) {
    // A write may take fewer bytes than it was given, so the rest is offered again.
    const auto written = Complete([&] { return write(draft.Number(), bytes.data(), bytes.size()); });
    if (written < 0) Fail("cannot write", file);
    bytes.remove_prefix(static_cast<std::size_t>(written));
  }
  // Must come before the rename, or a power cut could leave the new name on content that never
  // reached the disk.
  if (Complete([&] { return fsync(draft.Number()); }) < 0) Fail("cannot write", file);
}

}  // namespace

std::optional<std::string> ReadFile(const fs::path& file) {
  const Descriptor opened(file, O_RDONLY);
  if (!opened.IsOpen() && IsMissing(errno)) return std::nullopt;
  struct stat info {};
  if (!opened.IsOpen() || fstat(opened.Number(), &info) < 0) Fail("cannot read", file);

  // One byte more than expected, so that a single read usually finds the end as well.
  std::string bytes(static_cast<std::size_t>(info.st_size) + 1, '\0');
  std::size_t length = 0;
  for (;;) {
    const auto count = Complete([&] { return read(opened.Number(), bytes.data() + length, bytes.size() - length); });
    if (count < 0) Fail("cannot read", file);
    if (count == 0) break;
    length += static_cast<std::size_t>(count);
    // A full buffer has to grow before the next read: asked for no bytes, read() would return 0
    // and look like the end of the file.
    if (length == bytes.size()) bytes.resize(length * 2);
  }
  bytes.resize(length);
  return bytes;
}

void WriteFile(const fs::path& file, std::string_view bytes) {
  // Made absolute so that a bare file name has a parent too. With the draft in the same folder,
  // the rename stays within one file system.
  const fs::path folder = fs::absolute(file).parent_path();
  const fs::path draft = folder / ("." + file.filename().string() + ".new");
  MakeFolder(folder);
  const Descriptor opened = OpenDraft(draft);
  try {
    WriteAll(opened, bytes, file);
    // The lock is still held here. A writer waiting for it gets it when this function returns, and
    // then sees that the draft has moved.
    fs::rename(draft, file);
  } catch (...) {
    unlink(draft.c_str());
    throw;
  }
  // The new name must last too. Where a folder cannot be synchronised, a power cut may bring the old content back.
  fsync(Descriptor(folder, O_RDONLY | O_DIRECTORY).Number());
}

// Climbs to the nearest folder that exists and makes the missing ones on the way back down. EEXIST
// is no failure, as another program may have been quicker since the check.
void MakeFolder(const fs::path& folder) {
  if (folder.empty() || fs::is_directory(folder)) return;
  MakeFolder(folder.parent_path());
  if (mkdir(folder.c_str(), private_folder) < 0 && errno != EEXIST) Fail("cannot make the folder", folder);
}

Subscription ReserveFolder(const fs::path& folder) {
  try {
    MakeFolder(folder);
  } catch (const fs::filesystem_error&) {
    return {};
  }
  auto reserved = std::make_shared<Descriptor>(folder, O_RDONLY | O_DIRECTORY);
  // Does not wait for the lock. Only EWOULDBLOCK means that another holds it; other errors let the
  // program go on without one.
  if (flock(reserved->Number(), LOCK_EX | LOCK_NB) < 0 && errno == EWOULDBLOCK) {
    throw std::runtime_error("The game is already running on the files in '" + folder.string() + "'.");
  }
  return Subscription([reserved]() mutable { reserved.reset(); });
}

std::optional<FileInfo> FindFile(const fs::path& file) {
  struct stat info {};
  if (stat(file.c_str(), &info) < 0) {
    if (IsMissing(errno)) return std::nullopt;
    Fail("cannot inspect", file);
  }
  if (!S_ISREG(info.st_mode)) return std::nullopt;
  return FileInfo{
      .length = info.st_size,
      .last_write = Instant::FromUnixSeconds(info.st_mtim.tv_sec) + std::chrono::nanoseconds(info.st_mtim.tv_nsec)};
}

std::vector<fs::path> ListFiles(const fs::path& folder, const std::string& pattern) {
  std::vector<fs::path> files;
  if (!fs::exists(folder)) return files;
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    // FNM_PERIOD also keeps the drafts of WriteFile(), whose names begin with a dot, out of a
    // plain "*".
    const bool matches = fnmatch(pattern.c_str(), entry.path().filename().c_str(), FNM_PERIOD) == 0;
    if (matches && entry.is_regular_file()) files.push_back(entry.path());
  }
  std::ranges::sort(files);
  return files;
}

fs::path SetAside(const fs::path& file) {
  for (int number = 1;; ++number) {
    fs::path aside = file;
    // Tries "a.json.broken" first, then "a.json.broken2", "a.json.broken3" and so on.
    aside += ".broken" + (number > 1 ? std::to_string(number) : "");
    if (fs::exists(aside)) continue;
    fs::rename(file, aside);
    return aside;
  }
}

fs::path FileWithin(const fs::path& folder, std::string_view name) {
  // Normalised first, so that "a/../../b" becomes "../b" and shows its way out at the start, while
  // "a/../b" is simply "b".
  const fs::path relative = fs::path(name).lexically_normal();
  // The system would take a name for ended at the first zero byte.
  const bool is_file = name.find('\0') == name.npos && relative.is_relative() && relative.has_filename() &&
                       *relative.begin() != ".." && relative != ".";
  if (!is_file) throw std::invalid_argument("Not the name of a file within a folder: '" + std::string(name) + "'");
  return folder / relative;
}

}  // namespace OrvikGames::Tamsic
