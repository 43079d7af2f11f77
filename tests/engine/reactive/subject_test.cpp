#include "engine/reactive/subject.h"

#include <string>
#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/reactive/operators.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

TEST(Subject, DeliversWhatAnObserverPublishesAfterTheRunningRound) {
  BehaviourSubject<int> subject(0);
  Subscriptions subscriptions;
  std::vector<std::string> heard;
  subject
      .Subscribe([&](int value) {
        heard.push_back("a" + std::to_string(value));
        if (value == 1) {
          subject.OnNext(2);
          EXPECT_EQ(subject.Value(), 2);
        }
      })
      .AddTo(subscriptions);
  subject.Subscribe([&](int value) { heard.push_back("b" + std::to_string(value)); }).AddTo(subscriptions);
  subject.OnNext(1);
  EXPECT_THAT(heard, ElementsAre("a0", "b0", "a1", "b1", "a2", "b2"));
}

TEST(Subject, GivesANewcomerInARunningRoundTheNewestValueOnce) {
  BehaviourSubject<int> subject(0);
  Subscriptions subscriptions;
  std::vector<int> heard;
  subject
      .Subscribe([&](int value) {
        if (value != 1) return;
        subject.OnNext(2);
        subject.Subscribe([&](int late) { heard.push_back(late); }).AddTo(subscriptions);
      })
      .AddTo(subscriptions);
  subject.OnNext(1);
  subject.OnNext(3);
  EXPECT_THAT(heard, ElementsAre(2, 3));
}

TEST(Subject, LosesAndMixesNothingWhenTwoThreadsPublish) {
  Subject<int> subject;
  Subscriptions subscriptions;
  int sum = 0;  // not atomic: deliveries must not overlap
  subject.Subscribe([&](int value) { sum += value; }).AddTo(subscriptions);
  const auto publish = [&] {
    for (int i = 0; i < 10'000; ++i) subject.OnNext(1);
  };
  std::thread other(publish);
  publish();
  other.join();
  EXPECT_EQ(sum, 20'000);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
