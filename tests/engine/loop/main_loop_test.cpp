#include "engine/loop/main_loop.h"

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

TEST(MainLoop, RunsWhatWasPostedInTheNextFrame) {
  MainLoop loop;
  std::vector<int> order;
  loop.Post([&] {
    order.push_back(1);
    loop.Post([&] { order.push_back(3); });
  });
  loop.Post([&] { order.push_back(2); });
  loop.RunFrame();
  EXPECT_EQ(order, (std::vector{1, 2}));
  loop.RunFrame();
  EXPECT_EQ(order, (std::vector{1, 2, 3}));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
