#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PackDeadlinesTest : public PacksTest {};

TEST_F(PackDeadlinesTest, TheDeviceTellsWhatIsReady) {
  const struct {
    const char* profile;
    std::vector<std::string> notifications;
  } cases[] = {
      {"", {"no 4", "no 3"}},
      {R"("gachaSlots":[{"packId":"PACK","openDelay":60}])", {"no 4", "no 3", "4 in 5 s"}},
      {R"("gachaSlots":[{"packId":"PACK"},{"packId":"PACK","unlocksIn":90000},{"packId":"PACK","unlocksIn":60000}])",
       {"no 4", "no 3", "3 in 60 s"}},
      {R"("gachaSlots":[{"packId":"PACK","unlocksIn":-1000}])", {"no 4", "no 3"}},
      {R"("timestampOffsets":{"PACK_KILL":60,"PACK_TIMED_FREE":-1})", {"no 4", "no 3", "1 in 60 s"}},
      {R"("timestampOffsets":{"PACK_KILL":-1,"PACK_TIMED_FREE":60})", {"no 4", "no 3", "2 in 60 s"}},
  };
  for (const auto& [profile, notifications] : cases) {
    service_.reset();
    SetProfile(profile);
    service_ = services.Create<GachaService>();
    EXPECT_EQ(around_.TakeNotifications(), notifications) << profile;
  }
  service_.reset();
  Configure(R"({"liveEvents":{"battlepass":{"isEnabled":true}}})");
  SetProfile(R"("timestampOffsets":{"PACK_KILL":60})");
  service_ = services.Create<GachaService>();
  EXPECT_THAT(around_.TakeNotifications(), ElementsAre("no 4", "no 3"));
}

TEST_F(PackDeadlinesTest, AProfileIsFetchedAtTheNextDeadlineButNotWithoutEnd) {
  FollowProfiles();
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
  EXPECT_GT(requests, 5);
  EXPECT_LT(requests, 25);
}

TEST_F(PackDeadlinesTest, OneThatHasPassedAsksForNothing) {
  SetProfile(R"("gachaSlots":[{"packId":"PACK","unlocksIn":-1000}],"timestampOffsets":{"PACK_KILL":-90})");
  EXPECT_THAT(RequestsIn(1h), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
