#include "frontend/social/cosmetics/customisation_service.h"

#include "support/game_state_test.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class CustomisationServiceTest : public GameStateTest {
 protected:
  CustomisationServiceTest() { services.Inject(service_); }

  CustomisationService service_;
};

TEST_F(CustomisationServiceTest, EachRefreshTellsWhatTheCosmeticsSay) {
  const Recording words(service_.GetDescription({"LEGEND", "title"}));
  const Observable<Unit> refresh = service_.RefreshCustomisations();
  EXPECT_THAT(TakeRequests(), IsEmpty());
  const Recording done(refresh);
  EXPECT_THAT(TakeRequests(), ElementsAre("/customisation/v1/"));
  Last().Answer(R"({"customisation":[{"id":"LEGEND","type":"border","description":"Gold"},
                                     {"id":"LEGEND","type":"title","description":"Living Legend"}]})");
  Pass();
  EXPECT_EQ(done.values.size(), 1u);
  EXPECT_TRUE(done.is_completed);
  EXPECT_THAT(words.values, ElementsAre("", "Living Legend"));
}

TEST_F(CustomisationServiceTest, AFailedRefreshKeepsWhatIsKnown) {
  const Recording first(service_.RefreshCustomisations());
  Last().Answer(R"({"customisation":[{"id":"LEGEND","type":"title","description":"Living Legend"}]})");
  const Recording second(service_.RefreshCustomisations());
  Last().Refuse("broken");
  EXPECT_TRUE(second.error);
  EXPECT_THAT(Recording(service_.GetDescription({"LEGEND", "title"})).values, ElementsAre("Living Legend"));
}

TEST_F(CustomisationServiceTest, CountsWhatThePlayerHasGotAndNotLookedAt) {
  const Recording counts(service_.NewCustomisationsCount());
  const Recording refresh(service_.RefreshCustomisations());
  Last().Answer(R"({"customisation":[{"id":"1","type":"cardSleeve","unlocked":true},
                                     {"id":"2","type":"cardSleeve","unlocked":true},
                                     {"id":"3","type":"cardSleeve","unlocked":true,"seen":true},
                                     {"id":"4","type":"banner"},{"id":"5","type":"hat","unlocked":true}]})");
  using Counts = std::map<CustomisationType, int>;
  EXPECT_THAT(counts.values, ElementsAre(Counts(), Counts{{CustomisationType::CardSleeve, 2}}));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
