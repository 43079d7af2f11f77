/*
 * Lets a child process crash and reads the report it leaves behind. The folder is made before the
 * child starts, so both processes know the path, and the parent does all the checking after the
 * child has died.
 */
#include "engine/device/crash_reporter.h"

#include <csignal>
#include <fstream>
#include <sstream>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(CrashReporterDeathTest, ACrashLeavesTheMetadataAndStillEndsTheProcess) {
  const TemporaryFolder home;
  const auto file = home.Path() / "logs/crash.txt";
  const auto crash = [&] {
    CrashReporter reporter;
    reporter.SetUserMetadata("cluster", "old");
    const Subscription reporting = reporter.ReportTo(file);
    reporter.SetUserMetadata("playerId", "me");
    // Replaces the value set before reporting began, so the report must hold the state at the
    // crash.
    reporter.SetUserMetadata("cluster", "north");
    std::abort();
  };
  EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "");

  std::ostringstream report;
  report << std::ifstream(file).rdbuf();
  EXPECT_THAT(report.str(), testing::StartsWith("signal: SIGABRT\ncluster: north\nplayerId: me\n\n"));
  // The signal's name is in capitals, so this word has to come from elsewhere in the report.
  EXPECT_THAT(report.str(), testing::HasSubstr("abort"));
  EXPECT_EQ(status(file.parent_path()).permissions(), std::filesystem::perms::owner_all);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
