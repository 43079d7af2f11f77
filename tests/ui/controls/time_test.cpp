/*
 * Checks texts and bars that follow time or a changing number, at exact moments. Two clocks
 * matter: that of the game, which the Client moves by Step and StepFor, and server_clock_, which
 * stays put until a test sets its date. The last argument of SetDeadline chooses the server's
 * clock when it is true. Long spans pass in a frame or two, so a control has to work from its
 * deadline and cannot rely on small steps.
 */
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "ui/controls/countdown_progress_bar.h"
#include "ui/controls/countup_text.h"
#include "ui/controls/localised_countdown.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/controls/progress_bar.h"

#include "controls_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TimeTest : public ControlsTest {
 protected:
  std::string TextOf(std::string_view name) { return Client().TextOf(name); }
};

TEST_F(TimeTest, ACountdownEndsAtZeroAndGoesOnWhenItIsShownAgain) {
  Show(
      R"(<countdown name="days"/><countdown name="hours"><LocalisedCountdown convertDaysToHours="true"/></countdown>)");
  EXPECT_EQ(TextOf("days"), "0d 0h 0m 0s");
  // The spare half second is dropped: 4.5 s reads 4s, and 3.5 s reads 3s a second later.
  const Duration span = 26h + 3min + 4500ms;
  for (const char* const name : {"days", "hours"}) The<LocalisedCountdown>(name).SetDeadline(Now() + span, false);
  EXPECT_EQ(TextOf("days"), "1d 2h 3m 4s");
  EXPECT_EQ(TextOf("hours"), "0d 26h 3m 4s");

  Client().StepFor(1s);
  EXPECT_EQ(TextOf("days"), "1d 2h 3m 3s");
  Object("days").SetActive(false);
  // This hour passes while the countdown is hidden. The text has to be right as soon as it is
  // shown again, without a further frame.
  Client().Step(1, 1h);
  Object("days").SetActive(true);
  EXPECT_EQ(TextOf("days"), "1d 1h 3m 3s");
  // Goes far beyond the 25 hours that are left, yet the text stops at zero.
  Client().Step(2, 30h);
  EXPECT_EQ(TextOf("days"), "0d 0h 0m 0s");

  // The server is ten hours ahead: by the game's clock the same deadline would read 0d 10h 0m 5s.
  server_clock_.date = Now() + 10h;
  The<LocalisedCountdown>("days").SetDeadline(server_clock_.date + 5s, true);
  EXPECT_EQ(TextOf("days"), "0d 0h 0m 5s");
}

TEST_F(TimeTest, OnlyACountdownThatDoesNotRunCanStandStill) {
  Show(R"(<countdown name="pack"/>)");
  LocalisedCountdown& countdown = The<LocalisedCountdown>("pack");
  countdown.SetInitialDeadline(3h);
  // The countdown runs from the start, so a span that stands still is refused until it is switched
  // off.
  EXPECT_THAT(log_.Take(), ElementsAre("Setting initial deadline on 'pack' while its already running!"));
  countdown.SetCountdownActive(false);
  countdown.SetInitialDeadline(3h);
  Client().StepFor(2s);
  EXPECT_EQ(TextOf("pack"), "0d 3h 0m 0s");
  // A deadline may be given while it is off, and is counted down once it is switched on.
  countdown.SetDeadline(Now() + 1h, false);
  countdown.SetCountdownActive(true);
  Client().StepFor(1s);
  EXPECT_EQ(TextOf("pack"), "0d 0h 59m 59s");
  EXPECT_THAT(log_.Take(), IsEmpty());
}

TEST_F(TimeTest, AMomentIsToldInItsLargestUnits) {
  Show(R"(<timeAgo name="ago"/><timeLeft name="left"/>)");
  // The two controls cut a span differently: 3725 s is 1 h 2 min 5 s, told as one unit for the
  // past and as two for the time left. Weeks, months and years appear only for the past, so 800
  // days are 2 y ago but 800d 0h left.
  const struct {
    Duration span;
    const char *ago, *left;
  } cases[] = {{0s, "Just now", "0s"},           {59s, "Just now", "59s"},         {60s, "1 min ago", "1m 0s"},
               {3725s, "1 h ago", "1h 2m"},      {49h, "2 d ago", "2d 1h"},        {24h * 8, "1 wk ago", "8d 0h"},
               {24h * 31, "1 mo ago", "31d 0h"}, {24h * 800, "2 y ago", "800d 0h"}};
  for (const char* const name : {"ago", "left"}) The<LocalisedTimestamp>(name).SetTimestampActive(false);
  for (const auto& [span, ago, left] : cases) {
    The<LocalisedTimestamp>("ago").SetInitialTimestamp(span);
    The<LocalisedTimestamp>("left").SetInitialTimestamp(span);
    EXPECT_EQ(TextOf("ago"), ago);
    EXPECT_EQ(TextOf("left"), left);
  }
}

TEST_F(TimeTest, AMomentIsToldAnewWhenItsLastNumberChanges) {
  Show(R"(<timeAgo name="ago"/><timeLeft name="left"><LocalisedTimestamp maxDigits="1"/></timeLeft>)");
  The<LocalisedTimestamp>("ago").SetTimestamp(Now() - 3725s);
  The<LocalisedTimestamp>("left").SetTimestamp(Now() + 3725s);
  // 3725 - 125 = 3600 s is still a whole hour. With maxDigits at 1 the lesser unit reads 0, so the
  // 3599 s after the next step are 59m 0s and not 59m 59s.
  Client().Step(1, 125s);
  EXPECT_EQ(TextOf("left"), "1h 0m");
  Client().Step(1, 1s);
  EXPECT_EQ(TextOf("left"), "59m 0s");
  // 3725 + 125 + 1 + 3348 = 7199 s, one short of two hours.
  Client().Step(1, 3348s);
  EXPECT_EQ(TextOf("ago"), "1 h ago");
  Client().Step(1, 1s);
  EXPECT_EQ(TextOf("ago"), "2 h ago");
}

TEST_F(TimeTest, ADeadlineBarAppearsLateAndDrains) {
  Show(R"(<countdownBar name="bar"/>)");
  CountdownProgressBar& bar = The<CountdownProgressBar>("bar");
  const auto filled = [&] { return The<Image>("bar/fill").FillAmount(); };
  const auto opacity = [&] {
    // Gives the fade time to finish. The server's date does not move meanwhile, so the time left
    // stays the same.
    Client().StepFor(300ms);
    return The<CanvasGroup>("bar").Alpha();
  };
  server_clock_.date = Now();
  // Of the period of 60 s the first 10 pass unseen, which leaves 50 to drain: with 30 s left the
  // fill is 30 / 50 = 0.6.
  bar.SetDeadline(server_clock_.date + 60s, 60, 10, true);
  EXPECT_EQ(opacity(), 0);
  server_clock_.date = server_clock_.date + 30s;
  EXPECT_EQ(opacity(), 1);
  EXPECT_FLOAT_EQ(filled(), 0.6f) << "it appeared full";

  Object("bar").SetActive(false);
  EXPECT_EQ(The<CanvasGroup>("bar").Alpha(), 0) << "it appears anew";
  Object("bar").SetActive(true);
  EXPECT_EQ(opacity(), 1);
  // Now 61 s have passed, one more than the deadline allows, so the bar is empty and fades out.
  server_clock_.date = server_clock_.date + 31s;
  EXPECT_EQ(opacity(), 0);
  EXPECT_EQ(filled(), 0);
  bar.SetDeadline(server_clock_.date + 60s, 0, {}, true);
  EXPECT_EQ(filled(), 0) << "a period of no length";
}

TEST_F(TimeTest, ANumberCountsToItsNewValue) {
  Show(R"(<progressBar name="bar"/><label name="coins"><CountupText countupType="OnlyUp"/></label>)");
  CountupText &bar = The<CountupText>("bar"), &coins = The<CountupText>("coins");
  // The result is the length of the count in seconds. The first value is set at once; from 10 to
  // 250 there are 240 steps, which take 2.4 s, so after half of that the text shows 10 + 120 =
  // 130.
  EXPECT_EQ(bar.SetProgress({10, 400}), 0);
  EXPECT_EQ(TextOf("bar/progressText"), "10/400");
  EXPECT_FLOAT_EQ(bar.SetProgress({250, 400}), 2.4f);
  Client().Step(1, 1200ms);
  EXPECT_EQ(TextOf("bar/progressText"), "130/400");
  EXPECT_FLOAT_EQ(The<ProgressBar>("bar").Progress(), 130 / 400.f);
  Client().Step(1, 1200ms);
  EXPECT_EQ(TextOf("bar/progressText"), "250/400");

  EXPECT_EQ(bar.SetProgress({300, 500}), 0) << "another total";
  EXPECT_EQ(TextOf("bar/progressText"), "300/500");
  // With the third field set, 600 of 500 is told as 500.
  bar.SetProgress({600, 500, true});
  EXPECT_EQ(TextOf("bar/progressText"), "500/500");
  // A total of zero has to give an empty bar and not a division by zero.
  bar.SetProgress({0, 0});
  EXPECT_EQ(The<ProgressBar>("bar").Progress(), 0);

  coins.SetProgress({0});
  // At the rate above, 1000 steps would take 10 s.
  EXPECT_EQ(coins.SetProgress({1000}), 5) << "at most";
  Client().Step(1, 1s);
  coins.SetProgress({20});
  EXPECT_EQ(TextOf("coins"), "20") << "only up, and the count before has ended";
  // Had the count to 1000 gone on, the text would have changed by now.
  Client().Step(1, 1s);
  EXPECT_EQ(TextOf("coins"), "20");
}

TEST_F(TimeTest, ABarShowsThatItHasBegun) {
  Show(R"(<progressBar name="bar"><ProgressBar minFillAmount="0.1"/></progressBar>)");
  const Image& fill = The<Image>("bar/fill");
  EXPECT_FALSE(fill.IsEnabled());
  The<ProgressBar>("bar").SetProgress(0.5f);
  EXPECT_TRUE(fill.IsEnabled());
  // The progress is spread over the part above the minimum: 0.1 + 0.9 * 0.5 = 0.55. At zero the
  // fill is switched off, so the minimum does not show before the start.
  EXPECT_FLOAT_EQ(fill.FillAmount(), 0.55f);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
