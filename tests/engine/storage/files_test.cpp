/*
 * Exercises the file functions against a real temporary folder: writing and reading back,
 * permissions, reserving, listing, setting damaged files aside and resolving names within a
 * folder. The fixture provides the folder and one path in it, and several tests end by listing the
 * folder to show that writes leave just their target behind. The harder tests cap the file size,
 * kill a child while it writes, and let threads write at once. Each of these checks that a reader
 * finds one whole content and no mixture.
 */
#include "engine/storage/files.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

namespace fs = std::filesystem;
using testing::AnyOf;
using testing::ElementsAre;

class FilesTest : public testing::Test {
 protected:
  // All that lies in the folder, hidden files as well.
  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(folder_.Path())) names.push_back(entry.path().filename());
    // A directory_iterator gives its entries in no fixed order, and ElementsAre compares by
    // position.
    std::sort(names.begin(), names.end());
    return names;
  }

  const TemporaryFolder folder_;
  // Built from folder_, so it has to stay declared after it.
  const fs::path file_ = folder_.Path() / "tams.cfg";
};

TEST_F(FilesTest, AFileComesBackAsItWasWritten) {
  // The explicit length keeps the leading null byte; without it the string would end there and be
  // empty.
  const std::string all_kinds("\0\r\n\xff\x1a{}", 7);
  // After three million bytes come five and then none, so a write that kept the old length would
  // show as leftover bytes.
  for (const std::string& content : {all_kinds, std::string(3'000'000, 'x'), std::string("short"), std::string()}) {
    WriteFile(file_, content);
    // Comparing inside EXPECT_TRUE keeps a failure from printing megabytes; the size tells which
    // case it was.
    EXPECT_TRUE(ReadFile(file_) == content) << content.size();
  }
  EXPECT_THAT(Names(), ElementsAre("tams.cfg"));
}

TEST_F(FilesTest, AMissingFileIsNothingAndAnUnreadableOneAFailure) {
  EXPECT_EQ(ReadFile(file_), std::nullopt);
  EXPECT_EQ(ReadFile(folder_.Path() / "no folder" / "file"), std::nullopt);
  // The folder exists but cannot be read as a file, which must not look the same as a missing one.
  EXPECT_THROW(ReadFile(folder_.Path()), std::system_error);
}

TEST_F(FilesTest, OnlyTheUserSeesWhatIsWritten) {
  // With a mask of 0 the system takes no permission away, so 0600 and 0700 must come from
  // WriteFile itself. The mask belongs to the whole process and is put back right after the write.
  const mode_t former = umask(0);
  const fs::path file = folder_.Path() / "private" / "inner" / "tokens";
  WriteFile(file, "secret");
  umask(former);
  EXPECT_EQ(fs::status(file).permissions(), fs::perms(0600));
  EXPECT_EQ(fs::status(file.parent_path()).permissions(), fs::perms(0700));
  EXPECT_EQ(fs::status(file.parent_path().parent_path()).permissions(), fs::perms(0700));
}

TEST_F(FilesTest, AReservedFolderIsForOneProgramUntilItEnds) {
  const fs::path folder = folder_.Path() / "private";
  Subscription reserved = ReserveFolder(folder);
  // Throws while the first reservation lasts; Dispose would be reached only if the second one were
  // granted.
  EXPECT_THROW(ReserveFolder(folder).Dispose(), std::runtime_error);
  reserved.Dispose();
  reserved = ReserveFolder(folder);

  // A file now stands where the parent folder would have to be, so the folder cannot be made.
  // Reserving it is expected not to throw even then.
  WriteFile(file_, "no folder");
  ReserveFolder(file_ / "inner").Dispose();
}

TEST_F(FilesTest, AWriteThatFailsHalfwayLeavesTheOldFile) {
  WriteFile(file_, "old");
  // Stands in for a full disk.
  rlimit former{};
  getrlimit(RLIMIT_FSIZE, &former);
  // Writing past the limit raises SIGXFSZ, which by default ends the process. Ignored, it lets the
  // write fail with an error that WriteFile can turn into an exception.
  const auto former_handler = std::signal(SIGXFSZ, SIG_IGN);
  // One MiB is allowed and two are written, so the failure comes midway. The hard limit stays as
  // it was, since an ordinary process could not raise it again.
  const rlimit small{.rlim_cur = 1 << 20, .rlim_max = former.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  EXPECT_THROW(WriteFile(file_, std::string(2 << 20, 'x')), std::system_error);
  setrlimit(RLIMIT_FSIZE, &former);
  std::signal(SIGXFSZ, former_handler);

  EXPECT_EQ(ReadFile(file_), "old");
  EXPECT_THAT(Names(), ElementsAre("tams.cfg"));
}

TEST_F(FilesTest, AKilledProgramLeavesAWholeFile) {
  const std::string first(1 << 20, 'a'), second(1 << 20, 'b');
  WriteFile(file_, first);
  for (int round = 0; round < 20; ++round) {
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0) {
      // The child writes until it is killed, so it never returns into the test framework.
      for (;;) WriteFile(file_, second), WriteFile(file_, first);
    }
    // Waits of 1 to 20 ms let the kill strike at different moments of a write.
    std::this_thread::sleep_for(std::chrono::milliseconds(1 + round));
    kill(child, SIGKILL);
    // Once the child is reaped, nothing else can change the file while it is read.
    waitpid(child, nullptr, 0);
    const auto found = ReadFile(file_);
    EXPECT_TRUE(found == first || found == second);
  }
  WriteFile(file_, first);
  EXPECT_THAT(Names(), ElementsAre("tams.cfg")) << "What a kill has left behind goes with the next write.";
}

TEST_F(FilesTest, WritersAtTheSameTimeDoNotMixTheirContents) {
  // Declared before the threads, which refer to these strings, and so destroyed after them. The
  // different lengths would also reveal a short text written over a longer one.
  const std::vector<std::string> contents = {std::string(300'000, 'a'), std::string(200'000, 'b'),
                                             std::string(100'000, 'c')};
  std::vector<std::jthread> writers;
  for (const std::string& content : contents) {
    writers.emplace_back([&] {
      for (int i = 0; i < 20; ++i) {
        WriteFile(file_, content);
        // The count is 1 only if what was read equals one of the contents completely; a mixture or
        // a missing file gives 0.
        EXPECT_TRUE(std::ranges::count(contents, ReadFile(file_)) == 1);
      }
    });
  }
  // Destroying a jthread joins it, so the folder is listed after the last write.
  writers.clear();
  EXPECT_THAT(Names(), ElementsAre("tams.cfg"));
}

TEST_F(FilesTest, TellsLengthAndTimeOfFilesOnly) {
  // The margin of two seconds allows for file times that are coarser than the clock.
  const Instant before = SystemTime().Now() - 2s;
  WriteFile(file_, "12345");
  const auto found = FindFile(file_);
  ASSERT_TRUE(found);
  EXPECT_EQ(found->length, 5);
  EXPECT_GT(found->last_write, before);
  EXPECT_LT(found->last_write, SystemTime().Now() + 2s);
  EXPECT_FALSE(FindFile(folder_.Path()));
  EXPECT_FALSE(FindFile(folder_.Path() / "missing"));
}

TEST_F(FilesTest, ListsFilesByPatternAtAnyDepth) {
  for (const char* const name : {"b.json", "a/c.json", "a/text.txt", "a/deep/d.json", ".b.json.new"}) {
    WriteFile(folder_.Path() / name, "");
  }
  const auto list = [&](const std::string& pattern) {
    std::vector<std::string> names;
    for (const fs::path& file : ListFiles(folder_.Path(), pattern)) {
      names.push_back(file.lexically_relative(folder_.Path()));
    }
    return names;
  };
  EXPECT_THAT(list("*.json"), ElementsAre("a/c.json", "a/deep/d.json", "b.json"));
  // Even the widest pattern leaves out the hidden .b.json.new, and the order is that of the
  // relative paths.
  EXPECT_THAT(list("*"), ElementsAre("a/c.json", "a/deep/d.json", "a/text.txt", "b.json"));
  EXPECT_THAT(ListFiles(folder_.Path() / "missing"), ElementsAre());
}

TEST_F(FilesTest, DamagedFilesAreKeptUnderFreeNames) {
  for (const char* const content : {"first", "second"}) {
    WriteFile(file_, content);
    // SetAside returns the new path, where the content must be intact, while the old path becomes
    // free.
    EXPECT_EQ(ReadFile(SetAside(file_)), content);
    EXPECT_EQ(ReadFile(file_), std::nullopt);
  }
  // Both rounds start from the same name, so two files remain only if the second did not replace
  // the first.
  EXPECT_EQ(Names().size(), 2);
}

TEST(FileWithin, AcceptsOnlyNamesOfFilesInTheFolder) {
  struct Case {
    std::string name;
    std::string expected;  // empty: refused
  };
  // Names are judged after their dots are resolved: Cards/../card.png stays inside, while
  // ../cache2/card.png leads to a neighbour that merely starts with the same text as /cache. The
  // name with a null byte would be cut to two dots by a C function.
  for (const auto& [name, expected] : std::vector<Case>{
           {"card.png", "/cache/card.png"},
           {"Cards/A 1/card.png", "/cache/Cards/A 1/card.png"},
           {"./Cards//card.png", "/cache/Cards/card.png"},
           {"Cards/../card.png", "/cache/card.png"},
           {"..card", "/cache/..card"},
           {"", ""},
           {".", ""},
           {"..", ""},
           {"Cards/", ""},
           {"Cards/..", ""},
           {"../cache2/card.png", ""},
           {"Cards/../../card.png", ""},
           {"/etc/passwd", ""},
           {std::string("..\0x", 4), ""},
       }) {
    if (expected.empty()) {
      EXPECT_THROW(FileWithin("/cache", name), std::invalid_argument) << name;
    } else {
      EXPECT_EQ(FileWithin("/cache", name), expected);
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
