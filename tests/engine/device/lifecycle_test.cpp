/*
 * Checks how pausing, focus, going to the background and quitting reach their listeners. Pause and
 * focus are told at once, while quitting is merely noted by Quit or a signal and carried out by
 * Update. The end then waits until no listener holds on to the token it was given.
 */
#include "engine/device/lifecycle.h"

#include <csignal>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

TEST(Lifecycle, TellsEachChangeOnceInTheOrderOfTheListeners) {
  Lifecycle lifecycle;
  std::vector<std::string> heard;
  const Subscription first = lifecycle.OnPaused([&](bool paused) { heard.push_back(paused ? "1 pause" : "1 resume"); });
  // Stands between two others to show that a listener that throws doesn't keep the next from
  // hearing.
  const Subscription failing = lifecycle.OnPaused([](bool) { throw std::runtime_error("No power."); });
  const Subscription last = lifecycle.OnPaused([&](bool paused) { heard.push_back(paused ? "2 pause" : "2 resume"); });
  const Subscription focus =
      lifecycle.OnFocused([&](bool focused) { heard.push_back(focused ? "focus" : "no focus"); });
  // Focus is there from the start, so this is no change and isn't told.
  lifecycle.SetFocused(true);
  lifecycle.SetPaused(true);
  lifecycle.SetPaused(true);
  lifecycle.SetFocused(false);
  lifecycle.SetPaused(false);
  EXPECT_THAT(heard, ElementsAre("1 pause", "2 pause", "no focus", "1 resume", "2 resume"));
}

TEST(Lifecycle, GoesToTheBackgroundThroughTheWindowIfThereIsOne) {
  Lifecycle lifecycle;
  int minimised = 0;
  Subscription window = lifecycle.OnGoToBackground([&] { ++minimised; });
  // With a listener, the call leaves the state alone: it is for the window to report the pause.
  // Without one, the lifecycle pauses itself and drops the focus.
  lifecycle.GoToBackground();
  EXPECT_EQ(minimised, 1);
  EXPECT_FALSE(lifecycle.IsPaused());

  window.Dispose();
  lifecycle.GoToBackground();
  EXPECT_TRUE(lifecycle.IsPaused());
  EXPECT_FALSE(lifecycle.IsFocused());
}

TEST(Lifecycle, EndsOnceEveryListenerHasFinished) {
  Lifecycle lifecycle;
  std::vector<std::string> heard;
  std::thread saving;
  bool is_saved = false;
  const Subscription settings = lifecycle.OnQuit([&](Shared<void> unfinished) {
    heard.push_back("settings");
    // The thread owns the token and lets go of it when its function is done, 20 milliseconds
    // later. Until then HasEnded must stay false.
    saving = std::thread([&, unfinished = std::move(unfinished)] {
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
      is_saved = true;
    });
  });
  const Subscription failing = lifecycle.OnQuit([](const auto&) { throw std::runtime_error("No power."); });
  const Subscription battle = lifecycle.OnQuit([&](const auto&) { heard.push_back("battle"); });

  lifecycle.Update();
  EXPECT_FALSE(lifecycle.HasEnded());
  lifecycle.Quit();
  // Quit itself calls nobody; the listeners hear of it in the next Update.
  EXPECT_THAT(heard, ElementsAre());
  while (!lifecycle.HasEnded()) lifecycle.Update();
  EXPECT_TRUE(is_saved);
  EXPECT_THAT(heard, ElementsAre("settings", "battle"));
  // Needed before the thread object goes, since destroying one that is still joinable ends the
  // program.
  saving.join();
}

TEST(Lifecycle, QuitsOnSignalsAndLetsTheSecondOneEndAHangingProcess) {
  for (const int signal : {SIGINT, SIGTERM}) {
    Lifecycle lifecycle;
    const Subscription signals = lifecycle.QuitOnSignals();
    std::raise(signal);
    lifecycle.Update();
    EXPECT_TRUE(lifecycle.HasEnded());
    // The first signal was caught, the second has its usual effect. It is raised in a child
    // process, so the test itself lives on.
    EXPECT_EXIT(std::raise(signal), testing::KilledBySignal(signal), "");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
