/*
 * Checks how the editor turns the catalogue, the profile and the configuration into models of the
 * edit screen. The fixture feeds the three in through repository and layers and records each model
 * that editor_ publishes. Tabs and Items boil the latest model down to one line of text, so a test
 * can compare a whole screen at once. What the editor reports as seen leaves through http, where
 * TakeReports picks it up.
 */
#include "frontend/social/cosmetics/customisation_editor.h"

#include <optional>

#include "frontend/plates/name_plate_model.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "frontend/social/cosmetics/customisation_service.h"
#include "frontend/social/cosmetics/edit_customisation_screen_model.h"
#include "support/fake_dialogs.h"
#include "support/game_state_test.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum CustomisationType;

class CustomisationEditorTest : public GameStateTest {
 protected:
  CustomisationEditorTest() {
    Bind<IDialogService>(dialogs_);
    FollowProfiles();
    services.Inject(service_);
    // The current tab is 1, counted from zero, so the deck in use is the second and its warlord is
    // KING.
    repository.QueuePlayerProfile(ProfileWith(
        R"("customisation":{"avatar":"FOX"},
           "decks":{"deck_war":{"currentDeckTab":1,"decks":[{"warlord":"QUEEN"},{"warlord":"KING"}]}})"));
    Configure("true");
  }

  // The flag is pasted into the JSON as it is, "true" or "false", and switches sleeves and frames
  // together.
  void Configure(const std::string& flag) {
    layers.SetOverrides(
        {R"({"customisation":{"cardSleevesEnabled":)" + flag + R"(,"warlordFramesEnabled":)" + flag + "}}"});
  }
  // Takes JSON objects parted by commas and replaces the whole catalogue with them.
  void Offer(const std::string& items) {
    repository.SetCustomisations(std::make_shared<GetCustomisationResponse>(
        FromJsonText<GetCustomisationResponse>(R"({"customisation":[)" + items + "]}")));
  }
  // Needs screens_ to be filled and to have received a model, as back() of an empty list is
  // undefined.
  const EditCustomisationScreenModel& Screen() const { return *screens_->values.back(); }

  // Each tab with the number of its new items, the open one in brackets.
  std::string Tabs() const {
    std::string text;
    for (const auto& tab : Screen().tabs) {
      text += Format(tab->selected ? "[{0} {1}]" : "({0} {1})", NameOf(tab->type), tab->new_customisations);
    }
    return text;
  }
  // Each item: "+" is new, "*" is worn, "-" is locked.
  std::string Items() const {
    std::string text;
    for (const auto& item : Screen().items) {
      // The signs can add up: an item that is new and worn reads "WOLF+*".
      text += item->id + (item->is_new ? "+" : "") + (item->equipped ? "*" : "") + (item->unlocked ? "" : "-") + ' ';
    }
    return text;
  }
  // The reports of seen items since the last call.
  std::vector<std::string> TakeReports() {
    std::vector<std::string> reports;
    // read_ moves past requests of other kinds too, so each request is looked at once. Every
    // report gets a string of its own, and items sent together share one.
    for (; read_ < http.sent.size(); ++read_) {
      if (!http.sent[read_].request.address.ends_with("/seen")) continue;
      reports.emplace_back();
      const auto request = FromJsonText<SeenCustomisationsRequest>(http.sent[read_].request.body);
      for (const CustomisationItemId& item : request.items_seen) reports.back() += item.type + ':' + item.id + ' ';
    }
    return reports;
  }

  // The order of these members matters. editor_ is built from service_ and screens_ from editor_,
  // and as destruction runs backwards the recording is gone before the editor it listens to.
  FakeDialogs dialogs_;
  CustomisationService service_;
  CustomisationEditor editor_{service_, repository, config};
  std::optional<Recording<Shared<EditCustomisationScreenModel>>> screens_{std::in_place,
                                                                          editor_.CreateEditCustomisationScreenModel()};
  std::size_t read_ = 0;
};

// Each entry is a case of its own: BEAR is locked, WOLF is new, FOX is worn and has its type in
// capitals, LINEN has been seen, and TOP has a type that gets no tab.
constexpr char catalogue[] = R"(
    {"id":"BEAR","type":"avatar"},
    {"id":"WOLF","type":"avatar","unlocked":true},
    {"id":"FOX","type":"AVATAR","unlocked":true,"seen":true},
    {"id":"OAK","type":"warlordFrame","unlocked":true},
    {"id":"LINEN","type":"cardSleeve","unlocked":true,"seen":true},
    {"id":"TOP","type":"hat","unlocked":true})";

TEST_F(CustomisationEditorTest, ThereIsATabForEachTypeOfWhichThereIsSomethingToChoose) {
  EXPECT_EQ(Tabs(), "");
  Offer(catalogue);
  EXPECT_EQ(Tabs(), "[Avatar 1](CardSleeve 0)(WarlordFrame 1)");
  // BEAR opens the catalogue but stands last here because it is locked. For the same reason it is
  // missing from the count of 1 on the tab.
  EXPECT_EQ(Items(), "WOLF+ FOX* BEAR- ");
  EXPECT_EQ(Screen().warlord, "KING");

  Screen().tabs[2]->on_clicked();
  EXPECT_EQ(Tabs(), "(Avatar 1)(CardSleeve 0)[WarlordFrame 1]");
  EXPECT_EQ(Items(), "OAK+ ");
  // This takes away the type of the open tab, so the editor has to fall back to a tab that is
  // left.
  Configure("false");
  EXPECT_EQ(Tabs(), "[Avatar 1]");
}

TEST_F(CustomisationEditorTest, WhatIsTriedOnIsWornAtOnce) {
  Offer(catalogue);
  const auto item = Screen().items[0];
  item->on_clicked(item->id, item->type, item->is_new);
  // WOLF is worn although the profile still says FOX, and the order of the items stays as it was.
  EXPECT_EQ(Items(), "WOLF+* FOX BEAR- ");
  EXPECT_EQ(Screen().name_plate->avatar_id, "WOLF");
  EXPECT_EQ(Screen().worn.avatar, "WOLF");
}

TEST_F(CustomisationEditorTest, FramesGoAroundWhatThePlayerHas) {
  using enum CustomisationType;
  Offer(R"({"id":"BEAR","type":"avatar"},{"id":"ROPE","type":"border"},{"id":"BRASS","type":"warlordFrame"})");
  // An avatar has nothing inside it, a border goes around the player's avatar and a warlord frame
  // around the warlord of the current deck. at(0) throws if a tab comes without items.
  for (const auto& [tab, framed] : {std::pair(Avatar, ""), {Border, "FOX"}, {WarlordFrame, "KING"}}) {
    service_.CurrentEditTab().Set(tab);
    EXPECT_EQ(Screen().items.at(0)->framed, framed) << NameOf(tab);
  }
}

TEST_F(CustomisationEditorTest, EachNewItemIsReportedOnceInAnOpeningAndMarkedUntilItsTabIsLeft) {
  Offer(catalogue);
  // Being on the open tab is enough to be reported. FOX was seen before, BEAR is locked and OAK
  // lies on another tab.
  EXPECT_THAT(TakeReports(), ElementsAre("avatar:WOLF "));
  Offer(catalogue);  // the backend keeps it unseen
  EXPECT_THAT(TakeReports(), IsEmpty());
  EXPECT_EQ(Items(), "WOLF+ FOX* BEAR- ");

  Offer(R"({"id":"WOLF","type":"avatar","unlocked":true,"seen":true},{"id":"BEAR","type":"avatar","unlocked":true},
           {"id":"OAK","type":"warlordFrame","unlocked":true})");
  // WOLF now counts as seen but keeps its mark, since its tab is still open. BEAR has just been
  // unlocked and is reported alone.
  EXPECT_THAT(TakeReports(), ElementsAre("avatar:BEAR "));
  EXPECT_EQ(Items(), "WOLF+ BEAR+ ");

  Screen().tabs[1]->on_clicked();
  EXPECT_THAT(TakeReports(), ElementsAre("warlordFrame:OAK "));
  // Coming back reports nothing, although the catalogue still calls BEAR unseen, and the marks are
  // gone because the tab was left.
  Screen().tabs[0]->on_clicked();
  EXPECT_THAT(TakeReports(), IsEmpty());
  EXPECT_EQ(Items(), "WOLF BEAR ");

  // A second editor is a new opening and remembers no earlier reports, so the still unseen BEAR is
  // reported again.
  CustomisationEditor next(service_, repository, config);
  screens_.emplace(next.CreateEditCustomisationScreenModel());
  EXPECT_THAT(TakeReports(), ElementsAre("avatar:BEAR "));
  // next is local and ends before the fixture does, so the recording of its models has to go
  // first.
  screens_.reset();
}

TEST_F(CustomisationEditorTest, OnceTheBackendHasHeardOfSeenItemsTheCatalogueIsRenewed) {
  Offer(catalogue);
  TakeRequests();
  // The latest request is the report of WOLF. Its answer sets off the request for the catalogue.
  Last().Answer("{}");
  EXPECT_THAT(RequestsIn(100ms), ElementsAre("/customisation/v1/"));
  Last().Answer(R"({"customisation":[{"id":"WOLF","type":"avatar","unlocked":true,"seen":true}]})");
  Pass();
  // The count comes from the renewed catalogue and drops to 0, while WOLF keeps its mark until the
  // tab is left.
  EXPECT_EQ(Tabs(), "[Avatar 0]");
  EXPECT_EQ(Items(), "WOLF+ ");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
