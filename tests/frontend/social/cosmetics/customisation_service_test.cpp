/*
 * Checks the service that brings together the catalogue, the cosmetics in the player's profile and
 * what the player tries on without having saved it. The tests play the backend: they read the
 * requests, answer or refuse them and look at the name plate through Avatar. A choice passes from
 * PreviewCustomisation to SelectCustomisations, or to the closing of the screen, then to the
 * answer and at last to a profile that agrees with it. Several tests step in between these stages,
 * where an old profile or a late answer could undo the choice.
 */
#include "frontend/social/cosmetics/customisation_service.h"

#include "foundation/helpers/stream_helpers.h"
#include "frontend/plates/name_plate_model.h"
#include "support/fake_dialogs.h"
#include "support/game_state_test.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum CustomisationType;

class CustomisationServiceTest : public GameStateTest {
 protected:
  CustomisationServiceTest() {
    Bind<IDialogService>(dialogs_);
    FollowProfiles();
    services.Inject(service_);
    Deliver("FOX");
  }

  // A profile of somebody with this avatar.
  void Deliver(const std::string& avatar) {
    // The title is the same in each profile. It turns up again when the choices are saved, since
    // the player did not change it.
    repository.QueuePlayerProfile(ProfileWith(R"("customisation":{"avatar":")" + avatar + R"(","title":"RECRUIT"})"));
  }
  // Reads the plate as it is now. value() throws if there is none, so the constructor delivers a
  // first profile.
  std::string Avatar() const { return PresentValue(service_.CreateNameplateModel()).value()->avatar_id; }

  FakeDialogs dialogs_;
  CustomisationService service_;
};

TEST_F(CustomisationServiceTest, EachRefreshTellsWhatTheCosmeticsSay) {
  // Listens before there is a catalogue, to show that the words follow once it arrives.
  const Recording words(service_.GetDescription({"LEGEND", "title"}));
  const Observable<Unit> refresh = service_.RefreshCustomisations();
  // Asking for a refresh sends nothing yet; the request goes out when Recording subscribes.
  EXPECT_THAT(TakeRequests(), IsEmpty());
  const Recording done(refresh);
  EXPECT_THAT(TakeRequests(), ElementsAre("/customisation/v1/"));
  // All three share an id. The border is ruled out by its type, and of the two titles the first
  // one counts.
  Last().Answer(R"({"customisation":[{"id":"LEGEND","type":"border","description":"Gold"},
                                     {"id":"LEGEND","type":"title","description":"Living Legend"},
                                     {"id":"LEGEND","type":"title","description":"Another"}]})");
  Pass();
  EXPECT_EQ(done.values.size(), 1u);
  EXPECT_TRUE(done.is_completed);
  EXPECT_THAT(words.values, ElementsAre("", "Living Legend"));

  const Recording failed(service_.RefreshCustomisations());
  Last().Refuse("broken");
  EXPECT_TRUE(failed.error);
  // A failed refresh leaves the earlier catalogue in place.
  EXPECT_THAT(Recording(service_.GetDescription({"LEGEND", "title"})).values, ElementsAre("Living Legend"));
}

TEST_F(CustomisationServiceTest, CountsWhatThePlayerHasGotAndNotLookedAt) {
  // Without this switch new sleeves would not be counted at all.
  layers.SetOverrides({R"({"customisation":{"cardSleevesEnabled":true}})"});
  const Recording counts(service_.NewCustomisationsCount());
  for (const char* const answer :
       {R"({"customisation":[{"id":"1","type":"cardSleeve","unlocked":true},
                             {"id":"2","type":"cardSleeve","unlocked":true},
                             {"id":"3","type":"cardSleeve","unlocked":true,"seen":true},
                             {"id":"4","type":"banner"},{"id":"5","type":"hat","unlocked":true}]})",
        "{}", R"({"customisation":[{"id":"1","type":"cardSleeve","unlocked":true,"seen":true}]})"}) {
    // The recording lasts until the end of the loop body, so the answer arrives while somebody
    // still listens.
    const Recording refresh(service_.RefreshCustomisations());
    Last().Answer(answer);
  }
  using Counts = std::map<CustomisationType, int>;
  // Of the first answer, items 1 and 2 count: 3 was seen, 4 is not unlocked and 5 has an unknown
  // type. The two later answers both give an empty map, which is published once. A type without
  // new items is left out instead of standing at 0.
  EXPECT_THAT(counts.values, ElementsAre(Counts(), Counts{{CardSleeve, 2}}, Counts()));
}

TEST_F(CustomisationServiceTest, NothingNewIsCountedThatThePlayerCouldNotLookAt) {
  repository.SetCustomisations(std::make_shared<GetCustomisationResponse>(FromJsonText<GetCustomisationResponse>(
      R"({"customisation":[{"id":"1","type":"avatar","unlocked":true},{"id":"2","type":"cardSleeve","unlocked":true},
                           {"id":"3","type":"warlordFrame","unlocked":true}]})")));
  using Counts = std::map<CustomisationType, int>;
  // Each of the three types has one new item. The sleeve is missing from both results, because
  // neither configuration switches sleeves on.
  for (const auto& [switched_on, expected] : {std::pair("{}", Counts{{CustomisationType::Avatar, 1}}),
                                              {R"({"customisation":{"warlordFramesEnabled":true}})",
                                               Counts{{CustomisationType::Avatar, 1}, {WarlordFrame, 1}}}}) {
    layers.SetOverrides({switched_on});
    EXPECT_EQ(PresentValue(service_.NewCustomisationsCount()), expected) << switched_on;
  }
}

TEST_F(CustomisationServiceTest, ThePlateFollowsTheProfileExceptWhileThePlayerTriesThingsOn) {
  Deliver("OWL");
  EXPECT_EQ(Avatar(), "OWL");
  // An unknown type must not count as trying something on, or the plate would hold on to OWL when
  // BEAR arrives.
  service_.PreviewCustomisation("X", Invalid);  // none that this client knows
  Deliver("BEAR");
  EXPECT_EQ(Avatar(), "BEAR");
  service_.PreviewCustomisation("WOLF", CustomisationType::Avatar);
  EXPECT_EQ(Avatar(), "WOLF");
  // From the first preview on, profiles no longer change what is tried on.
  Deliver("OWL");
  EXPECT_EQ(Avatar(), "WOLF");
}

TEST_F(CustomisationServiceTest, ClosingTheScreenKeepsAllSixChoices) {
  const Recording closed(service_.ShowEditCustomisationScreen());
  service_.PreviewCustomisation("WOLF", CustomisationType::Avatar);
  service_.PreviewCustomisation("OAK", WarlordFrame);
  TakeRequests();
  // Even a dialog that ends with Abort saves the choices.
  dialogs_.requests[0]->Close(DialogResult::Abort, false);
  EXPECT_TRUE(closed.is_completed);
  EXPECT_THAT(TakeRequests(), ElementsAre("/customisation/v1/select"));
  // The request names all six types in a fixed order, whatever was changed. Types without a choice
  // go out as null, and RECRUIT is taken from the profile.
  EXPECT_EQ(Last().request.body,
            R"({"items":[{"id":"WOLF","type":"avatar"},{"id":null,"type":"banner"},{"id":null,"type":"border"},)"
            R"({"id":"RECRUIT","type":"title"},{"id":null,"type":"cardSleeve"},{"id":"OAK","type":"warlordFrame"}]})");
  Deliver("FOX");  // sent before the backend heard of it
  EXPECT_EQ(Avatar(), "WOLF");

  // The answer sets off a fetch of the profile, and that one a fetch of the catalogue.
  Last().Answer("{}");
  EXPECT_THAT(RequestsIn(1s), ElementsAre(testing::HasSubstr("/players/")));
  Last().Answer(ProfileText(R"("customisation":{"avatar":"WOLF"})"));
  EXPECT_THAT(RequestsIn(1s), ElementsAre("/customisation/v1/"));
  EXPECT_EQ(Avatar(), "WOLF");
  // The profile has confirmed WOLF by now, so the preview is over and the plate follows profiles
  // again.
  Deliver("BEAR");  // chosen on another device
  EXPECT_EQ(Avatar(), "BEAR");
}

TEST_F(CustomisationServiceTest, ARefusedChoiceIsReportedAndTheProfilesComesBack) {
  service_.PreviewCustomisation("WOLF", CustomisationType::Avatar);
  service_.SelectCustomisations();
  // This profile comes while the save is under way. After the refusal the plate shows OWL, the
  // latest profile, and not the FOX it began with.
  Deliver("OWL");
  Last().Refuse("customisation_locked");
  Pass();
  ASSERT_EQ(errors.reports.size(), 1u);
  EXPECT_EQ(errors.reports[0].code, "customisation_locked");
  EXPECT_EQ(Avatar(), "OWL");
}

TEST_F(CustomisationServiceTest, AnAnswerThatComesLateUndoesNothingThatIsTriedOnSince) {
  for (const bool is_refused : {false, true}) {
    service_.PreviewCustomisation("WOLF", CustomisationType::Avatar);
    service_.SelectCustomisations();
    // Keeps hold of the request for WOLF, which is answered after BEAR has been tried on.
    auto& first = Last();
    service_.PreviewCustomisation("BEAR", CustomisationType::Avatar);
    is_refused ? first.Refuse("customisation_locked") : first.Answer("{}");
    // Gives whatever the answer sets off time to happen before the plate is looked at.
    RequestsIn(1s);
    Deliver("OWL");
    EXPECT_EQ(Avatar(), "BEAR");
    // Saving again shows that BEAR is still held as a choice to be sent and not merely drawn.
    service_.SelectCustomisations();
    EXPECT_THAT(Last().request.body, testing::HasSubstr("BEAR"));
  }
}

TEST_F(CustomisationServiceTest, AScreenThatIsOpenAlreadyCountsAsClosedAtOnce) {
  dialogs_.is_duplicate = true;
  TakeRequests();
  EXPECT_TRUE(Recording(service_.ShowEditCustomisationScreen()).is_completed);
  // Nothing was opened by this call, so its end must not save anything either.
  EXPECT_THAT(TakeRequests(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
