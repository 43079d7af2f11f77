/*
 * Checks which handler an error goes to, which text the player reads and what a crash report
 * holds. The fixture injects two recording handlers and a crash reporter into one service; its
 * tests drive that service, then read what the handlers heard, the client's log or the reporter's
 * metadata. A mapping table comes in only through UseTable, which injects the service a second
 * time, so a report made before that call runs without one.
 */
#include "ui/errors/error_service.h"

#include "engine/device/crash_reporter.h"
#include "support/game_state_test.h"
#include "ui/errors/error_code_mapping.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

struct Handler final : IErrorHandler {
  Observable<std::optional<ErrorDisplay>> CurrentError() const override { return {}; }
  Observable<Unit> ReportException(const ErrorDisplay& display) override {
    // A missing code becomes "none", which keeps it apart from an empty one: "none: " against ":
    // empty code".
    heard.push_back(display.code.value_or("none") + ": " + display.description);
    return {};
  }
  bool DismissError(const ErrorDisplay&, std::chrono::milliseconds) override { return false; }
  void DismissAllErrors() override {}

  std::vector<std::string> heard;
};

class ErrorServiceTest : public GameStateTest {
 protected:
  ErrorServiceTest() {
    Bind(crash_reporter_);
    Bind<IErrorHandler>(generic_, ErrorHandlerType::Generic);
    Bind<IErrorHandler>(dialog_, ErrorHandlerType::Dialog);
    services.Inject(service_);
  }

  void UseTable(ErrorCodeMapping& table) {
    Bind(table);
    services.Inject(service_);
  }
  std::string Metadata(std::string_view key) const { return crash_reporter_.UserMetadata().ValueOr(key, "none"); }
  // Age 1 is the newest step. The entry must exist, because the "none" that Metadata gives for an
  // absent key is not JSON.
  std::string StepAt(int age) const {
    return FromJsonText<ErrorContext>(Metadata(Format("contextLog{0}", age))).message;
  }

  Handler generic_, dialog_;
  CrashReporter crash_reporter_;
  ErrorService service_;
};

TEST_F(ErrorServiceTest, TheFirstRowWithExactlyTheCodeChoosesTheHandler) {
  service_.ReportException(std::make_exception_ptr(RequestException("without a table", "poor")));
  ErrorCodeMapping table;
  table.fallback_info.handler = ErrorHandlerType::Dialog;
  // For "poor" the second row wins over the third because it comes first. The row with the empty
  // code catches neither a missing code nor an empty one; both go to the fallback, the dialog.
  table.error_info_list = {
      {ErrorHandlerType::Generic, ""}, {ErrorHandlerType::Generic, "poor"}, {ErrorHandlerType::Dialog, "poor"}};
  UseTable(table);
  service_.ReportException(ErrorDisplay{.code = "poor", .description = "listed"});
  service_.ReportException(std::make_exception_ptr(std::runtime_error("no code")));
  service_.ReportException(ErrorDisplay{.code = "Poor", .description = "other case"});
  service_.ReportException(ErrorDisplay{.code = "", .description = "empty code"});

  EXPECT_THAT(generic_.heard, ElementsAre("poor: ", "poor: listed"));
  EXPECT_THAT(dialog_.heard, ElementsAre("none: ", "Poor: other case", ": empty code"));
  // Only the two exceptions are logged, with the message that their handlers did not get; a ready
  // ErrorDisplay leaves no line.
  EXPECT_THAT(client.log.Take(), ElementsAre(HasSubstr("without a table"), HasSubstr("no code")));
}

TEST(ErrorCodeMapping, ThePlayerReadsTheTextForTheCodeOrElseForTheErrorOrElseTheGeneralOne) {
  ErrorCodeMapping table;
  table.fallback_info.description = "GENERAL";
  table.error_info_list = {{.error_code = "poor", .description = "POOR"}, {.error_code = "free"}};
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"poor", "Own.", "POOR"},  {"free", "Own.", "Own."}, {"free", "", "GENERAL"},
      {"other", "Own.", "Own."}, {"other", "", "GENERAL"}, {"", "", "GENERAL"}};
  for (const auto& [code, own, expected] : cases)
    EXPECT_EQ(table.DescriptionOf({.code = code, .description = own}), expected) << code << own;
}

TEST_F(ErrorServiceTest, TheLastStepsAreInTheCrashReportNewestFirstFromItsCreationOn) {
  // No Initialise has run yet, and ten steps are kept: of 1 to 12, entry 1 is "12", entry 10 is
  // "3" and entry 11 is absent.
  for (int step = 1; step <= 12; ++step) service_.AddContextLog(ToText(step), {});
  EXPECT_EQ(Metadata("contextLog1"),
            R"({"message":"12","kvs":null,"timestamp":")" + time_->Now().ToLocalText() + "\"}");
  EXPECT_EQ(StepAt(10), "3");
  EXPECT_EQ(Metadata("contextLog11"), "none");

  client.log.Take();
  service_.Initialise(3);
  service_.AddContextLog("Show", IErrorService::Pairs{{"dialog", "CardViewer"}, {"a", "b"}});
  EXPECT_THAT(client.log.Take(LogLevel::Info), ElementsAre("Show KVs: key:dialog value:CardViewer key:a value:b"));
  EXPECT_THAT(Metadata("contextLog1"), HasSubstr(R"("kvs":{"dialog":"CardViewer","a":"b"})"));
  // Steps from before Initialise(3) survive it: "Show" is entry 1, "12" entry 2 and "11" entry 3.
  EXPECT_EQ(StepAt(3), "11");
}

TEST_F(ErrorServiceTest, TheReportNamesPlayerAndClusterAndDoesWithoutWhatItHasNoRoomFor) {
  const auto profile = ProfileWith();
  profile->id = "me";
  repository.SetPlayerProfile(profile);
  service_.Initialise(10);
  repository.SetServerInfo({.cluster = "north"});
  // The first value is as long as the whole capacity. It is left out entirely, not cut short, and
  // "small" after it still gets in.
  service_.UpdateErrorMetadata({{"huge", std::string(CrashReporter::capacity, 'x')}, {"small", "y"}});
  EXPECT_EQ(crash_reporter_.UserMetadata(),
            (CrashReporter::Metadata{{"playerId", "me"}, {"cluster", "north"}, {"small", "y"}}));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
