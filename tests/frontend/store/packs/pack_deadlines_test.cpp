/*
 * Checks that a new profile is fetched when a pack's waiting time runs out, and that this cannot
 * turn into a flood of requests.
 */
#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PackDeadlinesTest : public PacksTest {};

TEST_F(PackDeadlinesTest, AProfileIsFetchedAtTheNextDeadlineButNotWithoutEnd) {
  FollowProfiles();
  // The slot counts in milliseconds and the offset in seconds, so 60 seconds come first and 90
  // later.
  SetProfile(R"("gachaSlots":[{"packId":"PACK","unlocksIn":60000}],"timestampOffsets":{"PACK_KILL":90})");
  EXPECT_THAT(RequestsIn(59s), IsEmpty());
  EXPECT_THAT(RequestsIn(2s), ElementsAre(profile_call_));
  // A server that is always just about to be ready.
  const std::string nearly_ready = ProfileText(R"("gachaSlots":[{"packId":"PACK","unlocksIn":1}])");
  Last().Answer(nearly_ready);
  int requests = 0;
  for (Duration passed = 0s; passed < 1h; passed += 100ms) {
    if (http.sent.size() > taken) {
      TakeRequests();
      ++requests;
      Last().Answer(nearly_ready);
    }
    Pass(100ms);
  }
  // Each answer promises a pack in one millisecond; an hour must still hold just 6 to 24 requests.
  EXPECT_GT(requests, 5);
  EXPECT_LT(requests, 25);
}

TEST_F(PackDeadlinesTest, OneThatHasPassedAsksForNothing) {
  SetProfile(R"("gachaSlots":[{"packId":"PACK","unlocksIn":-1000}],"timestampOffsets":{"PACK_KILL":-90})");
  EXPECT_THAT(RequestsIn(1h), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
