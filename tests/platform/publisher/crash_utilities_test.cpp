/*
 * Checks that a crash asked for through CrashUtilityDesktop ends the process and leaves its
 * message in the report.
 */
#include "platform/publisher/crash_utilities.h"

#include <csignal>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/device/crash_reporter.h"
#include "engine/storage/files.h"
#include "support/container_of.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(CrashUtilityDesktopDeathTest, TheReportHasTheMessage) {
  const TemporaryFolder home;
  const auto file = home.Path() / "crash.txt";
  const auto crash = [&] {
    CrashReporter reporter;
    const Subscription reporting = reporter.ReportTo(file);
    CrashUtilityDesktop crashes;
    Container services = ContainerOf<CrashReporter>(reporter);
    services.Inject(crashes);
    crashes.CrashApp("Boom");
  };
  // The crash happens in a child process, so the test survives the SIGABRT and can read the file
  // that the child has left.
  EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "");
  EXPECT_THAT(ReadFile(file), testing::Optional(testing::HasSubstr("message: Boom\n")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
