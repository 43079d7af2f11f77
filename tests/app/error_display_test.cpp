#include "engine/reactive/reactive.h"
#include "engine/records/json.h"
#include "engine/text/errors.h"
#include "foundation/requests/i_error_handler.h"
#include "foundation/requests/i_error_service.h"
#include "ui/errors/error_code_mapping.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;

class ErrorDisplayTest : public GameTest {
 protected:
  ErrorDisplayTest() { LaunchIntoMenu(); }

  Observable<Unit> Report(const ErrorDisplay& error) {
    const Observable<Unit> dismissed = client_->Get<IErrorService>().ReportException(error);
    client_->Step(15);
    return dismissed;
  }

  IErrorHandler& Handler() const {
    return *client_->Get<Scenes>().Find("Entry")->GetContainer().Resolve<IErrorHandler>(ErrorHandlerType::Generic);
  }

  void Dismiss() {
    client_->Click("Continue");
    client_->Step(3);
  }
};

TEST_F(ErrorDisplayTest, ErrorsAreShownOneAtATimeAboveAllElseAndThenTheirSceneGoes) {
  const Recording first(Report({.instance = "A-1", .code = "unlisted", .description = "In {its} own words."}));
  const Recording second(Report({.code = "network_error", .description = "curl 7"}));
  EXPECT_THAT(client_->Texts(), IsSupersetOf({"Something went wrong", "In {its} own words.", "A-1"}));
  EXPECT_THROW(client_->Click("To battle"), DriverError);
  EXPECT_FALSE(Handler().DismissError({.instance = "B-2"}, 0ms));

  Dismiss();
  EXPECT_TRUE(first.is_completed && !second.HasEnded());
  EXPECT_THAT(client_->TextOf("errorDescLabel"), testing::StartsWith("The server does not answer."));
  EXPECT_FALSE(client_->IsShown("instanceIdPanel"));
  Dismiss();
  EXPECT_TRUE(second.is_completed);
  EXPECT_THAT(OpenScenes(), Not(Contains("ErrorDisplay")));
}

TEST_F(ErrorDisplayTest, AnErrorThatComesOfADismissalOrWaitsItsTurnIsNotDismissedUnseen) {
  const auto fail_again = [this](Unit) { return client_->Get<IErrorService>().ReportException({.description = "2"}); };
  const Recording retry(Report({.description = "1"}) | FlatMap(fail_again));
  Dismiss();
  EXPECT_EQ(client_->TextOf("errorDescLabel"), "2");

  const Recording third(Report({.description = "3"}));
  EXPECT_TRUE(Handler().DismissError({}, 500ms));
  EXPECT_FALSE(Handler().DismissError({}, 500ms));
  EXPECT_TRUE(retry.is_completed);
  client_->StepFor(600ms);
  EXPECT_EQ(client_->TextOf("errorDescLabel"), "3");

  const Recording fourth(Report({.description = "4"}));
  Handler().DismissAllErrors();
  client_->Step(3);
  EXPECT_TRUE(third.is_completed && !fourth.HasEnded());
  EXPECT_THAT(OpenScenes(), Not(Contains("ErrorDisplay")));
}

TEST_F(ErrorDisplayTest, TheWindowGrowsWithWhatAServerWrites) {
  const auto height = [this] { return client_->Find("error/window").GetRect().size.y; };
  Report({.description = std::string(300, 'W')});
  Report({.description = "Short."});
  const float large = height();
  Dismiss();
  EXPECT_LT(height(), large);
}

TEST_F(ErrorDisplayTest, ThreeCodesHaveAWayOutOfTheirOwn) {
  const struct {
    const char *code, *button;
    bool can_be_dismissed;
    const char* effect;
  } cases[] = {{"server-maintenance", "Read the news", true, "Would open https://tamsic.example/news"},
               {"client_version_error", "Get the update", false, "games.orvik.tamsic"},
               {"invalid-account-version", "Restart the game", false, "GameRunner::initialise"}};
  for (const auto& shown : cases) {
    Handler().DismissAllErrors();
    Report({.code = shown.code});
    for (const auto& other : cases) EXPECT_EQ(Shows(other.button), &other == &shown);
    EXPECT_EQ(client_->IsUsable("Continue"), shown.can_be_dismissed);
    log_.clear();
    client_->Click(shown.button);
    client_->StepUntil([&] { return Logged(shown.effect) > 0; });
  }
}

TEST_F(ErrorDisplayTest, WhatAnExceptionSaysIsForTheLogUnlessItWasWrittenForPlayers) {
  const std::pair<std::exception_ptr, const char*> cases[] = {
      {std::make_exception_ptr(RequestException("code=418http://127.0.0.1/tea", "teapot")), "Please continue"},
      {std::make_exception_ptr(JsonError("expected a number")), "Please continue"},
      {std::make_exception_ptr(
           std::runtime_error("required_data_failed - Asset download service unable to download required assets")),
       "Some of the game's files could not be fetched."}};
  for (const auto& [error, text] : cases) {
    client_->Get<IErrorService>().ReportException(error);
    client_->Step(15);
    EXPECT_THAT(client_->TextOf("errorDescLabel"), testing::StartsWith(text));
    EXPECT_THAT(client_->TakeErrors(), Contains(testing::HasSubstr(MessageOf(error))));
    Dismiss();
  }
}

TEST_F(ErrorDisplayTest, ASessionWhoseAccountIsNoLongerTakenEndsInARestart) {
  const Subscription expired = SwitchOn({.kind = Fault::SessionExpired, .path = "/find-match"});
  const Subscription refused =
      SwitchOn({.kind = Fault::Error, .path = "/login", .code = "invalid_authentication_token"});
  client_->Click("To battle");
  client_->StepUntil([&] { return Shows("Restart needed"); });
  client_->TakeErrors();
  client_->Click("Restart the game");
  Reach("To battle");
}

TEST_F(ErrorDisplayTest, EveryRowOfTheTableHasItsTextsAndAHandler) {
  for (const ErrorInfo& row : client_->Get<const ErrorCodeMapping>().error_info_list) {
    Report({.code = row.error_code});
    EXPECT_NE(client_->TextOf("titleLabel"), row.title);
    EXPECT_NE(client_->TextOf("errorDescLabel"), row.description);
    Handler().DismissAllErrors();
  }
}

TEST_F(ErrorDisplayTest, DISABLED_Pictures) {
  for (const char* language : {"English", "German"}) {
    client_->SetLanguage(language);
    for (const Vec2 size : {Vec2{540, 960}, Vec2{768, 1024}, Vec2{960, 540}}) {
      client_->SetWindowSize(size);
      for (const char* code : {"server-maintenance", "client_version_error", "invalid-account-version", "long", "unlisted", "insufficient_cards"}) {
        const bool is_long = code == std::string("long");
        Report({.instance = is_long ? "3f2504e0-4f89-11d3-9a0c-0305e82c3301" : "3f2504e0", .code = code, .description = is_long ? std::string(700, 'W').replace(100, 1, " ").replace(200, 1, " ").replace(320, 1, " ").replace(450, 1, " ") : ""});
        client_->StepFor(1s);
        client_->Screenshot(Format("errors/{0}-{1}-{2}.png", code, size.x, language));
        Handler().DismissAllErrors();
        client_->StepFor(300ms);
      }
      for (const char* currency : {"GM", "CN", "XX"}) {
        Report({.instance = "3f2504e0", .code = "insufficient_currency", .params = Format(R"({{"itemId":"A","currencyType":"{0}","balance":12,"required":200}})", currency)});
        client_->StepFor(1s);
        client_->Screenshot(Format("errors/currency{0}-{1}-{2}.png", currency, size.x, language));
        client_->Get<Scenes>().Find("Entry")->GetContainer().Resolve<IErrorHandler>(ErrorHandlerType::Dialog)->DismissAllErrors();
        client_->StepFor(1s);
      }
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
