/*
 * Checks callbacks on stop tokens and stop sources that are linked to several parents. OnStop
 * hands back a subscription that keeps the callback registered until it is disposed;
 * LinkedStopSource ties its links to an owner. The tests request stops by hand on one thread, so
 * each effect can be checked on the next line.
 */
#include "engine/tasks/cancellation.h"

#include <stdexcept>
#include <string>
#include <utility>

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

TEST(OnStop, CallsBackOnceWhenTheTokenStops) {
  const std::stop_source source;
  int calls = 0;
  const Subscription callback = OnStop(source.get_token(), [&] { ++calls; });
  EXPECT_EQ(calls, 0);
  source.request_stop();
  source.request_stop();
  EXPECT_EQ(calls, 1);
}

TEST(OnStop, CallsBackAtOnceIfTheTokenHasStopped) {
  const std::stop_source source;
  source.request_stop();
  int calls = 0;
  // The call happens within OnStop itself, as there is no later stop to wait for.
  const Subscription callback = OnStop(source.get_token(), [&] { ++calls; });
  EXPECT_EQ(calls, 1);
}

TEST(OnStop, ForgetsWhoHasEnded) {
  const std::stop_source source;
  int calls = 0;
  Subscription callback = OnStop(source.get_token(), [&] { ++calls; });
  callback.Dispose();
  source.request_stop();
  EXPECT_EQ(calls, 0);
}

TEST(OnStop, LetsACallbackEndItselfAndThrow) {
  const std::stop_source source;
  std::string heard;
  // Declared first so that the callback can refer to the very subscription that holds it.
  Subscription ending;
  ending = OnStop(source.get_token(), [&, text = std::string("what the callback holds lasts until it returns")] {
    // The callback ends its own registration while it runs. Its captured text is read on the next
    // line, so it must not be destroyed before the callback returns.
    ending.Dispose();
    heard += text;
    // request_stop is noexcept, so an exception that got out of the callback would end the
    // program.
    throw std::runtime_error("logged");
  });
  const Subscription other = OnStop(source.get_token(), [&] { heard += '!'; });
  source.request_stop();
  // Compares lengths because the order of the two callbacks is left open; the other one adds a
  // single character.
  EXPECT_EQ(heard.size(), std::string("what the callback holds lasts until it returns!").size());
}

TEST(LinkedStopSource, StopsWithAnyParentAndWithItsOwner) {
  // Runs one way of stopping on fresh sources and returns which parents have stopped, so that each
  // case also shows that a stop does not travel upwards.
  const auto stopped_by = [](auto stop) {
    const std::stop_source first, second;
    Subscriptions owner;
    const std::stop_source linked = LinkedStopSource({first.get_token(), second.get_token()}, owner);
    EXPECT_FALSE(linked.stop_requested());
    stop(first, second, linked, owner);
    EXPECT_TRUE(linked.stop_requested());
    return std::pair(first.stop_requested(), second.stop_requested());
  };
  EXPECT_EQ(stopped_by([](auto& first, auto&, auto&, auto&) { first.request_stop(); }), std::pair(true, false));
  EXPECT_EQ(stopped_by([](auto&, auto& second, auto&, auto&) { second.request_stop(); }), std::pair(false, true));
  EXPECT_EQ(stopped_by([](auto&, auto&, auto& linked, auto&) { linked.request_stop(); }), std::pair(false, false));
  // Clearing the owner stops the linked source, though neither parent was asked to stop.
  EXPECT_EQ(stopped_by([](auto&, auto&, auto&, auto& owner) { owner.Clear(); }), std::pair(false, false));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
