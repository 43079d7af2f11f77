/*
 * Tests the objectives service and its menu button against fake dialogs, packs, metrics and a
 * backend that the test answers by hand. Slots enter through the profile in the repository, and
 * models come out of streams whose present value is read. A press on a slot or on the button leads
 * to a call, and an answered call is followed by a request for a new profile. Time moves only when
 * a test passes it, which makes the timers of the slots exact.
 */
#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/loading_counter.h"
#include "frontend/objectives/game_objectives_service.h"
#include "frontend/objectives/objectives_button.h"
#include "frontend/objectives/objectives_models.h"
#include "support/fake_dialogs.h"
#include "support/fake_metrics.h"
#include "support/fake_packs.h"
#include "support/game_state_test.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class ObjectivesTest : public GameStateTest {
 protected:
  // The fakes are bound before the service is created from the container, and the service before
  // the button, so that both can be given what they need and share one service.
  ObjectivesTest() {
    Bind<IDialogService>(dialogs_);
    Bind<IGachaService>(packs_);
    Bind<ILoadingCounter>(loading_);
    Bind<IMetricsService>(metrics_);
    service_ = services.Create<GameObjectivesService>();
    Bind<GameObjectivesService>(*service_);
    button_ = services.Create<ObjectivesButton>();
  }

  // The slots, as the backend sends them.
  void SetSlots(const std::string& slots) {
    repository.QueuePlayerProfile(ProfileWith(Format(R"("objectiveSlots":[{0}])", slots)));
  }
  void AnswerWithSlots(const std::string& slots) {
    // The request for the profile follows the call before it within 50 ms. It must be the only
    // one, and its answer brings the new slots.
    Pass(50ms);
    EXPECT_THAT(TakeRequests(), ElementsAre(profile_call_));
    Last().Answer(ProfileText(Format(R"("objectiveSlots":[{0}])", slots)));
    Pass();
  }
  void AnswerCall(const std::string& path) {
    // A failed assertion leaves this helper before Last() is used, but the calling test goes on.
    ASSERT_THAT(TakeRequests(), ElementsAre(path));
    Last().Answer("");
    Pass();
  }

  // The model is a picture of one moment, so tests ask again after a change instead of keeping the
  // old one.
  Shared<ObjectivesScreenModel> Screen() { return *PresentValue(service_->GetObjectiveScreenViewModel()); }
  void Press(std::size_t slot) {
    Screen()->objective_slots.at(slot)->on_objective_slot_clicked();
    Pass();
  }
  bool HasBadge() { return (*PresentValue(button_->CreateObjectivesButtonModel()))->objectives_badge; }

  static constexpr char profile_call_[] = "/players/v4/me/?fields=";
  static constexpr char claim_call_[] = "/players/v2/me/claim-objective";
  static constexpr char refresh_call_[] = "/players/v2/me/refresh-objective-slot";
  static constexpr char half_done_[] = R"({"objective":{"currentAmount":1,"amountNeeded":2}})";
  // The time of the next objective is already five seconds past, so a claimable slot is also due.
  static constexpr char done_[] = R"({"objective":{"currentAmount":2,"amountNeeded":2},"nextObjectiveTimeOffset":-5})";

  FakeDialogs dialogs_;
  FakeMetrics metrics_;
  FakePacks packs_;
  LoadingCounter loading_;
  Shared<GameObjectivesService> service_;
  Shared<ObjectivesButton> button_;
};

TEST_F(ObjectivesTest, WhatIsNewCompleteOrReadyToBeFetchedRaisesTheBadge) {
  // A badge comes from an objective that is complete, one marked as not seen, or an empty slot
  // whose time has come. A missing "seen" counts as seen, a missing time as not due, and an offset
  // of 0 as due. An unfinished objective keeps its slot, so a time that is past raises nothing
  // there.
  const std::pair<const char*, bool> cases[] = {
      {"", false},
      {half_done_, false},
      {done_, true},
      {R"({"objective":{"currentAmount":1,"amountNeeded":2,"seen":true}})", false},
      {R"({"objective":{"currentAmount":1,"amountNeeded":2,"seen":false}})", true},
      {R"({"objective":{"currentAmount":1,"amountNeeded":2},"nextObjectiveTimeOffset":-5})", false},
      {R"({})", false},
      {R"({"nextObjectiveTimeOffset":5})", false},
      {R"({"nextObjectiveTimeOffset":0})", true},
  };
  for (const auto& [slots, is_raised] : cases) {
    SetSlots(slots);
    EXPECT_EQ(HasBadge(), is_raised) << slots;
  }
}

TEST_F(ObjectivesTest, TheBadgeComesInItsTimeWhetherOrNotTheBackendAnswers) {
  SetSlots(Format(R"({0},{"nextObjectiveTimeOffset":60})", half_done_));
  // The recording stays subscribed, so the change at 60 seconds has to arrive by itself: nothing
  // at 59, a badge at 61, and no new profile in between.
  const Recording models(button_->CreateObjectivesButtonModel());
  Pass(59s);
  EXPECT_FALSE(models.values.back()->objectives_badge);
  Pass(2s);
  EXPECT_TRUE(models.values.back()->objectives_badge);
}

TEST_F(ObjectivesTest, AFreePackRaisesTheBadgeOnlyWhileItIsOffered) {
  SetSlots("");
  // The pack is Open both times. The second argument alone decides whether it counts.
  packs_.free.OnNext(packs_.Pack(FreePackState::Open, false));
  EXPECT_FALSE(HasBadge());
  packs_.free.OnNext(packs_.Pack(FreePackState::Open, true));
  EXPECT_TRUE(HasBadge());
}

TEST_F(ObjectivesTest, APackForAVideoIsNewsOnceEachTimeThatItComesBack) {
  SetSlots("");
  const auto set_state = [this](FreePackState state) { packs_.for_video.OnNext(packs_.Pack(state, true)); };
  const Recording models(button_->CreateObjectivesButtonModel());
  set_state(FreePackState::Unavailable);
  EXPECT_FALSE(HasBadge());
  // The player looks while there is no video pack, so the one that opens later is news to him.
  models.values.back()->on_objectives_clicked();
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  set_state(FreePackState::Open);
  EXPECT_TRUE(HasBadge()) << "There was none when the player looked.";

  models.values.back()->on_objectives_clicked();
  EXPECT_FALSE(HasBadge());
  // Going from Unavailable back to Open is not news once the player has seen the pack. Going
  // through Locked is.
  set_state(FreePackState::Unavailable);
  set_state(FreePackState::Open);
  EXPECT_FALSE(HasBadge());
  set_state(FreePackState::Locked);
  set_state(FreePackState::Open);
  EXPECT_TRUE(HasBadge());
}

TEST_F(ObjectivesTest, TheButtonOpensTheScreenAndMarksAllAsSeen) {
  SetSlots("");
  const Shared<ObjectivesButtonModel> button = *PresentValue(button_->CreateObjectivesButtonModel());
  button->on_objectives_clicked();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("ObjectivesScreen"));
  Pass();
  AnswerCall("/players/v2/me/seen-objectives");
  AnswerWithSlots("");
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  // Closing the screen sends nothing more, as all was marked as seen when it opened.
  EXPECT_THAT(RequestsIn(1s), IsEmpty());

  // With this set, the press is not followed by another call to mark objectives as seen.
  dialogs_.is_duplicate = true;
  button->on_objectives_clicked();
  EXPECT_THAT(RequestsIn(1s), IsEmpty());
}

TEST_F(ObjectivesTest, WhatComesWhileThePlayerLooksOnIsNoNewsAfterwards) {
  SetSlots("");
  (*PresentValue(button_->CreateObjectivesButtonModel()))->on_objectives_clicked();
  Pass();
  AnswerCall("/players/v2/me/seen-objectives");
  AnswerWithSlots("");
  // An unseen objective that arrives while the screen is open is marked at once, with a call of
  // its own. After the screen is closed, the same profile sends nothing.
  SetSlots(R"({"objective":{"currentAmount":1,"amountNeeded":2,"seen":false}})");
  Pass();
  AnswerCall("/players/v2/me/seen-objectives");
  AnswerWithSlots("");
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  SetSlots(R"({"objective":{"currentAmount":1,"amountNeeded":2,"seen":false}})");
  EXPECT_THAT(RequestsIn(1s), IsEmpty());
}

TEST_F(ObjectivesTest, AnEmptySlotFetchesItsObjectiveWhenThatIsDue) {
  // The second slot holds an objective, if an empty one, so its 60 seconds do not count. The
  // profile is fetched for the first slot, after 599 and before 601 seconds.
  SetSlots(R"({"nextObjectiveTimeOffset":600},{"objective":{},"nextObjectiveTimeOffset":60})");
  EXPECT_THAT(RequestsIn(599s), IsEmpty());
  EXPECT_THAT(RequestsIn(2s), ElementsAre(profile_call_));
  SetSlots(R"({"nextObjectiveTimeOffset":600})");
  // The new profile replaces the timer of the one before, so nothing is fetched at 600 seconds
  // either.
  SetSlots(R"({"objective":{},"nextObjectiveTimeOffset":60})");
  EXPECT_THAT(RequestsIn(700s), IsEmpty());
}

TEST_F(ObjectivesTest, TheScreenShowsEachSlotAndWhetherThereAreFreePacks) {
  SetSlots(R"({"nextObjectiveTimeOffset":9},{"objective":{"assetId":"ICON","title":"T","description":"D",
              "currentAmount":1,"amountNeeded":2,"xpReward":5}})");
  const Shared<ObjectivesScreenModel> screen = Screen();
  ASSERT_THAT(screen->objective_slots, SizeIs(2));
  const ObjectiveSlotModel &empty = *screen->objective_slots[0], &held = *screen->objective_slots[1];
  EXPECT_FALSE(empty.has_objective || empty.IsClaimable());
  // The offset from the backend becomes a point in time, counted from the clock's present.
  EXPECT_EQ(empty.next_objective_time, loop_.Clock().Now() + 9s);
  EXPECT_TRUE(held.has_objective);
  EXPECT_EQ(held.slot_index, 1);
  EXPECT_EQ(held.asset_id + held.title + held.description, "ICONTD");
  EXPECT_EQ(held.current_amount, 1);
  EXPECT_EQ(held.target_amount, 2);
  EXPECT_EQ(held.xp_reward, 5);

  EXPECT_TRUE(screen->hide_free_packs);
  // Even an Unavailable pack brings the section into view. It is hidden while no pack is known.
  packs_.for_video.OnNext(packs_.Pack(FreePackState::Unavailable, true));
  EXPECT_FALSE(Screen()->hide_free_packs);
}

TEST_F(ObjectivesTest, APressClaimsWhatIsCompleteOnceAndElseFetchesWhatIsDue) {
  SetSlots(Format(R"({0},{1},{"nextObjectiveTimeOffset":0})", half_done_, done_));
  Press(0);
  EXPECT_THAT(TakeRequests(), IsEmpty());

  Press(1);
  // While the first claim is under way, a second press on it and a press on another slot are both
  // ignored. One call goes out and one measurement starts.
  Press(1);
  Press(2);
  EXPECT_THAT(metrics_.TakeCalls(), ElementsAre("start"));
  EXPECT_TRUE(*PresentValue(loading_.IsLoading()));
  AnswerCall(claim_call_);
  AnswerWithSlots(R"({"nextObjectiveTimeOffset":60},{"nextObjectiveTimeOffset":60},{"nextObjectiveTimeOffset":0})");
  // Loading lasts until the new profile has arrived, not just until the claim is answered.
  EXPECT_FALSE(*PresentValue(loading_.IsLoading()));

  // The menu still plays what the claim has brought.
  Press(2);
  AnswerCall(refresh_call_);
  AnswerWithSlots("");
  // Success neither stops nor cancels the measurement here.
  EXPECT_THAT(metrics_.TakeCalls(), IsEmpty());
}

TEST_F(ObjectivesTest, AFailedClaimIsExplainedAndANewProfileComesBeforeTheNext) {
  SetSlots(done_);
  Press(0);
  ASSERT_THAT(TakeRequests(), ElementsAre(claim_call_));
  Last().Lose();
  Pass();
  EXPECT_THAT(metrics_.TakeCalls(), ElementsAre("start", "cancel"));
  ASSERT_THAT(errors.reports, SizeIs(1));
  // The error has not been dismissed yet, so the press is ignored. Dismissing it fetches a
  // profile, and after that the slot can be claimed again.
  Press(0);
  EXPECT_THAT(TakeRequests(), IsEmpty());
  errors.dismissals.back().Yield({});
  AnswerWithSlots(done_);
  Press(0);
  EXPECT_THAT(TakeRequests(), ElementsAre(claim_call_));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
