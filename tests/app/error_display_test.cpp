/*
 * Checks how failures reach the player: as an error screen or as a dialog, with which words and
 * buttons, and when the caller who reported them may go on. An error enters through IErrorService,
 * which hands back an observable that completes when the error is dismissed; Recording watches it.
 * The code picks a row of ErrorCodeMapping, and that row names the handler, the texts and whether
 * it counts as a fault. Generic errors wait in line, while the newest dialog lies on top. The last
 * tests mix errors, taps, restarts and a missing dialog host, and expect that no caller is left
 * waiting.
 */
#include "api/i_items_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/items.h"
#include "engine/input/input.h"
#include "engine/localisation/text_tables.h"
#include "engine/random/random.h"
#include "engine/reactive/reactive.h"
#include "engine/records/json.h"
#include "engine/scene/scene_object.h"
#include "engine/text/errors.h"
#include "foundation/requests/i_error_handler.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "server/backend/refusal_code.h"
#include "ui/dialogs/i_dialog_service.h"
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
    // The call itself reports the error, so it is shown even when a test drops the result.
    // Stepping 15 frames lets it come up.
    const Observable<Unit> dismissed = client_->Get<IErrorService>().ReportException(error);
    client_->Step(15);
    return dismissed;
  }

  IErrorHandler& Handler(ErrorHandlerType type = ErrorHandlerType::Generic) const {
    // Each handler type is registered on its own in the container of the Entry scene, so Generic
    // and Dialog give different handlers.
    return *client_->Get<Scenes>().Find("Entry")->GetContainer().Resolve<IErrorHandler>(type);
  }

  void Dismiss() {
    client_->Click("Continue");
    client_->StepFor(600ms);  // until the next one has come up
  }
};

TEST_F(ErrorDisplayTest, ErrorsAreShownOneAtATimeAboveAllElseAndThenTheirSceneGoes) {
  // No row exists for this code, so the description is shown as it came, braces included.
  const Recording first(Report({.instance = "A-1", .code = "unlisted", .description = "In {its} own words."}));
  const Recording second(Report({.code = "network_error", .description = "curl 7"}));
  EXPECT_THAT(client_->Texts(), IsSupersetOf({"Something went wrong", "In {its} own words.", "A-1"}));
  // The error lies over the menu, and the client refuses to click a covered button.
  EXPECT_THROW(client_->Click("To war"), DriverError);
  // Dismissing is by identity: B-2 is not the error on show, so nothing happens and false comes
  // back.
  EXPECT_FALSE(Handler().DismissError({.instance = "B-2"}, 0ms));

  Dismiss();
  EXPECT_TRUE(first.is_completed && !second.HasEnded());
  // This code has a row, whose text replaces the technical description. Without an instance there
  // is no number to show either.
  EXPECT_THAT(client_->TextOf("errorDescLabel"), testing::StartsWith("The server does not answer."));
  EXPECT_FALSE(client_->IsShown("instanceIdPanel"));
  Dismiss();
  EXPECT_TRUE(second.is_completed);
  EXPECT_THAT(OpenScenes(), Not(Contains("ErrorDisplay")));
}

TEST_F(ErrorDisplayTest, AnErrorThatComesOfADismissalOrWaitsItsTurnIsNotDismissedUnseen) {
  const auto fail_again = [this](Unit) { return client_->Get<IErrorService>().ReportException({.description = "2"}); };
  // The second error is reported from within the dismissal of the first. If the handler cleared
  // its state only after telling the caller, the new error would vanish with the old one.
  const Recording retry(Report({.description = "1"}) | FlatMap(fail_again));
  Dismiss();
  EXPECT_EQ(client_->TextOf("errorDescLabel"), "2");

  const Recording third(Report({.description = "3"}));
  // An empty error matches whichever is on show. The second call finds none, because the third is
  // still waiting and must not be dismissed before the player has seen it.
  EXPECT_TRUE(Handler().DismissError({}, 500ms));
  EXPECT_FALSE(Handler().DismissError({}, 500ms));
  EXPECT_TRUE(retry.is_completed);
  client_->StepFor(600ms);
  EXPECT_EQ(client_->TextOf("errorDescLabel"), "3");

  const Recording fourth(Report({.description = "4"}));
  // Unlike DismissError, this also ends the errors that are still in line, so both callers
  // complete.
  Handler().DismissAllErrors();
  client_->Step(3);
  EXPECT_TRUE(third.is_completed && fourth.is_completed);
  EXPECT_THAT(OpenScenes(), Not(Contains("ErrorDisplay")));
}

TEST_F(ErrorDisplayTest, ASecondTapReachesNeitherTheErrorThatComesNextNorWhatLiesBeneath) {
  Report({.description = "1"});
  Report({.description = "2"});
  // The place is taken once and tapped twice, two frames apart. Had the second tap reached the
  // next error, that one would be gone when its text is checked.
  const Vec2 button = client_->PlaceOf("Continue");
  client_->ClickAt(button);
  client_->Step(2);
  client_->ClickAt(button);
  client_->StepFor(600ms);
  EXPECT_EQ(client_->TextOf("errorDescLabel"), "2");
  client_->Back();
  client_->Step(3);
  // Shortly after the dismissal the shade still catches taps at the button's place, so they cannot
  // fall through to the menu. Some frames later the scene is gone.
  EXPECT_EQ(client_->Get<Input>().HitAt(button)->Name(), "shade");
  client_->Step(15);
  EXPECT_THAT(OpenScenes(), Not(Contains("ErrorDisplay")));
}

TEST_F(ErrorDisplayTest, TheWindowGrowsWithWhatAServerWritesButLeavesRoomForTheWayOn) {
  const auto height = [this] { return client_->Find("error/window/frame").GetRect().size.y; };
  // One word of 9000 letters, with no space to break at. That Dismiss can still click Continue
  // shows that the button has stayed within reach.
  Report({.description = std::string(9000, 'W')});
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
               {"client_version_error", "Get the update", false, "Would open https://tamsic.example/download"},
               {"invalid-account-version", "Restart the game", false, "GameRunner::initialise"}};
  for (const auto& shown : cases) {
    // Two of the three cannot be dismissed with Continue, so the one before is cleared through the
    // handler.
    Handler().DismissAllErrors();
    Report({.code = shown.code});
    // Comparing addresses tells whether it is the same row: each button may appear for its own
    // code and for neither of the others.
    for (const auto& other : cases) EXPECT_EQ(Shows(other.button), &other == &shown);
    EXPECT_EQ(client_->IsUsable("Continue"), shown.can_be_dismissed);
    // Empties the log, so that the effect found below comes from this click.
    TakeLog();
    client_->Click(shown.button);
    client_->StepUntil([&] { return Logged(shown.effect) > 0; });
  }
}

TEST_F(ErrorDisplayTest, OnlyARealFaultHasAnAlarmAndANumberForTheSupport) {
  for (const char* const failure : {"invalid_code", "invalid_count"}) client_->Tolerate(failure);
  auto& items = client_->Get<ITamsicApi>().Items();
  // A mistyped code is the player's own slip and gets no alarm. A count of -1 is treated as a
  // fault, with the sign and the number.
  const std::pair<Observable<Unit>, bool> requests[] = {{items.Redeem({.code = "MISTYPED"}), false},
                                                        {items.Buy({"COINS_WAGON", -1}) | ToUnit(), true}};
  for (const auto& [request, is_fault] : requests) {
    const Recording refused(request | UseErrorService(client_->Get<IErrorService>()));
    client_->StepUntil([&] { return Shows("Continue"); });
    client_->Step(15);
    EXPECT_EQ(client_->IsShown("error/window/frame/sign"), is_fault);
    EXPECT_EQ(client_->IsShown("instanceIdPanel"), is_fault);
    Dismiss();
  }
}

TEST_F(ErrorDisplayTest, WhoHasNoBrowserCanTypeTheAddressOfTheUpdate) {
  Report({.code = "client_version_error"});
  EXPECT_TRUE(Shows("https://tamsic.example/download"));
}

TEST_F(ErrorDisplayTest, WhatAnExceptionSaysIsForTheLogUnlessItWasWrittenForPlayers) {
  // The first two messages are technical, so the player gets a general text. The third starts with
  // a known code and gets the words written for it. In the log all three must appear in full.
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
  // Two faults together: the search finds the session expired, and the login that should renew it
  // is refused as well. Only a restart is left.
  const Subscription expired = SwitchOn({.kind = Fault::SessionExpired, .path = "/find-match"});
  const Subscription refused =
      SwitchOn({.kind = Fault::Error, .path = "/login", .code = "invalid_authentication_token"});
  GoToBattle();
  client_->StepUntil([&] { return Shows("Restart needed"); });
  client_->TakeErrors();
  client_->Click("Restart the game");
  Reach("To war");
}

TEST_F(ErrorDisplayTest, WhateverTheServerRefusesThePlayerReadsWhyAndOnlyFaultsAlarmHim) {
  const auto& table = client_->Get<const ErrorCodeMapping>();
  const auto expect_rows = [&](const auto& codes, bool are_faults) {
    for (const std::string_view code : codes) {
      const ErrorInfo& row = table.GetErrorInfoForErrorCode(std::string(code));
      // The row's own code is compared, so a row that was found for some other code counts as
      // missing.
      EXPECT_EQ(row.error_code, code) << "needs a row in errorCodes.xml";
      EXPECT_EQ(row.is_fault, are_faults) << code;
    }
  };
  expect_rows(refusal_codes, false);
  expect_rows(fault_codes, true);
  const auto& texts = client_->Get<const TextTables>();
  for (const ErrorInfo& row : table.error_info_list) {
    // Rows without a handler are never shown and need no texts. For the others both texts must be
    // known, and a dialog, if one is named, must have its template.
    if (row.handler == ErrorHandlerType::None) continue;
    EXPECT_TRUE(texts.IsKnown(row.title) && texts.IsKnown(row.description)) << row.error_code;
    EXPECT_TRUE(row.dialog.empty() || client_->Get<Assets>().Find<Template>("dialogs/" + row.dialog)) << row.dialog;
  }
}

TEST_F(ErrorDisplayTest, WhoeverCannotPayIsLedToTheShop) {
  const Recording purchase(client_->Get<ITamsicApi>().Items().Buy({"COINS_WAGON", 2}) |
                           UseErrorService(client_->Get<IErrorService>()));
  client_->StepUntil([&] { return Shows("Not enough gems"); });
  // The refusal is expected here, so its entry is taken out of the collected errors.
  client_->TakeErrors();
  client_->StepFor(1s);
  EXPECT_EQ(client_->TextOf("missingLabel"), "You still need [currencyIcon_GM] 20");
  client_->Click("To the shop");
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("pages/MainShopControl"));
  client_->Click("tabs/MainBattleControl");
}

TEST_F(ErrorDisplayTest, AnErrorLastsAsLongAsItsDialogWhicheverEndsFirst) {
  const ErrorDisplay error = {.code = "insufficient_currency"};
  // The player, the dialog service and the error handler can each end it. The first three close
  // the dialog and must complete the error; the last two dismiss the error and must close the
  // dialog. The menu has to be usable again after each, or a leftover would block the next round.
  const std::function<void()> ends[] = {[&] { client_->Click("Not now"); }, [&] { client_->Back(); },
                                        [&] { client_->Get<IDialogService>().HideAllDialogs(DialogResult::Ok); },
                                        [&] { Handler(ErrorHandlerType::Dialog).DismissError(error, 0ms); },
                                        [&] { Handler(ErrorHandlerType::Dialog).DismissAllErrors(); }};
  for (const std::function<void()>& end : ends) {
    const Recording dismissed(Report(error));
    client_->StepFor(1s);
    EXPECT_TRUE(Shows("Not enough") && !dismissed.HasEnded());
    end();
    client_->StepFor(1s);
    EXPECT_TRUE(dismissed.is_completed && !Shows("Not enough"));
    EXPECT_TRUE(client_->IsUsable("To war"));
  }
}

TEST_F(ErrorDisplayTest, OfTwoDialogErrorsTheNewestIsShownFirst) {
  // The reverse of the generic errors, which wait in line: B-2 covers A-1, and A-1 comes back, its
  // caller still waiting, once B-2 is closed.
  const Recording first(Report({.instance = "A-1", .code = "insufficient_currency"}));
  client_->StepFor(1s);
  const Recording second(Report({.instance = "B-2", .code = "insufficient_currency"}));
  client_->StepFor(1s);
  EXPECT_TRUE(Shows("B-2"));
  client_->Click("Not now");
  client_->StepFor(1s);
  EXPECT_TRUE(Shows("A-1") && second.is_completed && !first.HasEnded());
  client_->Click("Not now");
  client_->StepFor(1s);
  EXPECT_TRUE(first.is_completed);
}

TEST_F(ErrorDisplayTest, WhereNoDialogCanBeShownTheScreenShowsTheError) {
  const ErrorDisplay error = {.code = "insufficient_currency"};
  IErrorService& errors = client_->Get<IErrorService>();
  // Both are reported before a frame has run, and the third when the host is already off, so the
  // dialogs lose their place at different stages.
  const Recording waiting(errors.ReportException(error)), refused(errors.ReportException(error));
  client_->Find("dialogHost").SetActive(false);
  const Recording homeless(errors.ReportException(error));
  // The list is in the order in which the errors reach the screen, not the order of reporting: the
  // one reported first comes last. Each caller is released only by its own dismissal.
  for (const Recording<Unit>* const shown : {&refused, &homeless, &waiting}) {
    client_->Step(15);
    EXPECT_EQ(client_->TextOf("errorDescLabel"), "You cannot afford this yet.");
    EXPECT_FALSE(shown->HasEnded());
    Dismiss();
    EXPECT_TRUE(shown->is_completed);
  }
  EXPECT_THAT(client_->TakeErrors(), Contains(testing::HasSubstr("Failed to find a dialog processor")));
}

TEST_F(ErrorDisplayTest, ARestartEndsWhoeverWaitsBehindADialog) {
  const auto fail = [] { return Fail<Unit>(RequestException("Too poor.", "insufficient_currency")); };
  // Defer calls fail anew for each attempt, so with Retry a dismissal would only bring the same
  // error back. The restart has to end the waiting request itself.
  const Recording purchase(Defer(fail) | UseErrorService(client_->Get<IErrorService>(), AfterError::Retry));
  client_->StepFor(1s);
  EXPECT_TRUE(Shows("Not enough"));
  client_->TakeErrors();
  client_->GetEngine().RequestRestart();
  client_->Step();
  Reach("To war");
  // The click would throw if anything of the old dialog still covered the menu.
  client_->Click("tabs/MainShopControl");
  client_->TakeErrors();
}

TEST_F(ErrorDisplayTest, HoweverErrorsAndTapsFollowEachOtherThePlayerAndEachCallerGoOn) {
  const auto tap = [this] {
    for (const char* button : {"Continue", "Not now"}) {
      // Taps at a place instead of clicking by name, because Click throws when something covers
      // the button, and here that may well happen. A tap that hits something else is part of the
      // test.
      if (Shows(button)) client_->ClickAt(client_->PlaceOf(button));
    }
  };
  // Tap stands here twice, so two of the five entries are the player's: about 40 percent of the
  // deeds if each is picked equally often.
  const std::function<void()> deeds[] = {tap, tap,
                                         [&] { client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort); },
                                         [&] { client_->Find("dialogHost").SetActive(false); },
                                         [&] { Handler(ErrorHandlerType::Dialog).DismissError({}, 0ms); }};
  const char* const codes[] = {"insufficient_currency", "network_error", "clan_full"};
  // The fixed seed gives the same course on each run, so a failure can be repeated.
  Random random(5);
  // A deque leaves its elements where they are when another is added at the end, so recordings
  // that are still listening are not moved.
  std::deque<Recording<Unit>> callers;
  for (int i = 0; i < 150; ++i) {
    // Every third round reports an error, which makes 50 in 150 rounds, faster than they are sure
    // to be dismissed, so they pile up.
    if (i % 3 == 0) callers.emplace_back(client_->Get<IErrorService>().ReportException({.code = random.Pick(codes)}));
    random.Pick(deeds)();
    client_->Step(random.Whole(1, 25));
    // One of the deeds switches the host off. Switching it on after each round limits that to the
    // frames just stepped and lets later dialogs appear again.
    client_->Get<Scenes>().Find("GameMain")->Top().Find("dialogHost")->SetActive(true);
  }
  client_->StepUntil([&] {
    // Errors left over at the end still need the player, so each check taps first. The wait ends
    // only when all the callers have completed.
    tap();
    return std::ranges::all_of(callers, &Recording<Unit>::is_completed);
  });
  client_->StepFor(1s);
  client_->Click("tabs/MainShopControl");
  client_->TakeErrors();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
