/*
 * Checks that a SwitchableLogger passes messages on to the log only while another logger is set in
 * it. One lambda makes seven calls and runs three times: before a logger is set, while it is set
 * and after it is replaced by null. A listener collects the lines, so only the middle run may
 * show.
 */
#include "foundation/logging/loggers.h"

#include <gmock/gmock.h>

namespace OrvikGames::Tamsic {
namespace {

struct Subject final : ILogSubject {
  std::string LogName() const override { return "subject"; }
};

struct Costly {
  int& times_formatted;
};

std::string ToText(const Costly& costly) {
  // The count rises with each formatting, so ending at 1 after three runs proves that a
  // switched-off logger formats nothing. The number is also the text, hence "d 1".
  return std::to_string(++costly.times_formatted);
}

TEST(SwitchableLogger, WritesToTheEnginesLogOnlyWhileSwitchedOnAndFormatsNothingOtherwise) {
  using Line = std::tuple<LogLevel, std::string, const ILogSubject*>;
  std::vector<Line> lines;
  const Subscription log = Log::Listen([&](const LogMessage& m) { lines.emplace_back(m.level, m.text, m.subject); });
  EngineLogger engine;
  SwitchableLogger logger;
  const Subject subject;
  int times_formatted = 0;
  const auto write_all = [&] {
    logger.Info("a", &subject);
    logger.Warning("b");
    logger.Error("c {0}", &subject);
    logger.InfoFormat("d {0}", Costly{times_formatted});
    logger.WarningFormat("e {1} {0}", 1, "two");
    logger.ErrorFormat("f");
    logger.Exception(std::make_exception_ptr(std::runtime_error("g")));
  };

  write_all();
  logger.SetLogger(&engine);
  write_all();
  logger.SetLogger(nullptr);
  write_all();

  using enum LogLevel;
  EXPECT_THAT(lines, testing::ElementsAre(Line(Info, "a", &subject), Line(Warning, "b", nullptr),
                                          Line(Error, "c {0}", &subject), Line(Info, "d 1", nullptr),
                                          Line(Warning, "e two 1", nullptr), Line(Error, "f", nullptr),
                                          Line(Exception, "std::runtime_error: g", nullptr)));
  EXPECT_EQ(times_formatted, 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
