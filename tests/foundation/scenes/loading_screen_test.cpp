/*
 * Follows the loading screen through changes of scene: its heading and tip, its cancel button, and
 * who may show or hide it. A change begins with StartLoadingScene and goes on to ActivateScene or
 * CancelLoadingScene; showing the screen again in between continues the same showing. Only scene B
 * has a heading of its own, with another one for the tutorial.
 */
#include <set>

#include "foundation/texts/id_to_text_mapping.h"

#include "scene_loader_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

Shared<const IdToTextMapping> HeadingOfB(std::string key) {
  const auto mapping = std::make_shared<IdToTextMapping>();
  mapping->faction_id_to_text = {{"B", std::move(key)}};
  return mapping;
}

class LoadingScreenTest : public SceneLoaderTest {
 protected:
  LoadingScreenTest() {
    Write("texts/English.json", R"({"B":"To B","FTUE":"First time","T1":"1","T2":"2","T3":"3","OWN":"Own"})");
    options_.scene_to_loading_text_mapping = HeadingOfB("B");
    options_.scene_to_loading_text_ftue_override_mapping = HeadingOfB("FTUE");
    options_.loading_tip_string_ids = {"T1", "T2", "T3"};
  }

  bool OffersCancelAfter(Duration span) {
    Client().StepFor(span);
    return Client().IsShown("cancelButton");
  }

  int cancels_ = 0;
  const ISceneLoader::CancelAction cancel_ = [this] { ++cancels_; };
};

TEST_F(LoadingScreenTest, TheHeadingGoesByTheSceneAndTheTutorialUnlessTextsAreGiven) {
  Begin();
  Run(Loader().StartLoadingScene("B", true));
  const std::string tip = Client().TextOf("hintText");
  EXPECT_EQ(Client().TextOf("loadingText"), "To B");
  Run(Loader().ActivateScene("B", false));
  // The tutorial flag arrives while the screen is up: the heading switches to the override, but
  // the tip stays.
  documents_.OnNext(std::make_shared<const Json>(Json::Object{{"ftue", true}}));
  EXPECT_EQ(Client().TextOf("loadingText"), "First time");
  EXPECT_EQ(Client().TextOf("hintText"), tip);

  Run(Loader().StartLoadingScene("C", true));
  EXPECT_EQ(Client().TextOf("loadingText"), "");
  // Texts given here win over the mapping. Both are keys into the texts, so OWN becomes "Own" and
  // B becomes "To B".
  Run(Loader().StartLoadingScene("A", true, nullptr, "OWN", "B"));
  EXPECT_THAT(Client().Texts(), ElementsAre("scene B", "Own", "To B"));
}

TEST_F(LoadingScreenTest, EachShowingHasAnotherTipAndAllOfThemComeUpInTurn) {
  Begin();
  std::string tips;
  for (int i = 0; i < 29; ++i) {
    Run(Loader().StartLoadingScene("B", true));
    // Showing it again within one change must not use up a tip, or the rounds counted below would
    // break.
    Loader().ShowLoadingScreen("B");
    tips += Client().TextOf("hintText");
    Run(Loader().CancelLoadingScene("B"));
  }
  EXPECT_EQ(std::ranges::adjacent_find(tips), tips.end()) << tips;
  std::set<std::string> orders;
  // Each tip is one digit, so tips has 29 characters. Leaving out the first two lines the groups
  // up with whole rounds: 27 tips make nine rounds, each holding 1, 2 and 3, and not all in the
  // same order.
  for (std::size_t i = 2; i < tips.size(); i += 3) orders.insert(tips.substr(i, 3));
  EXPECT_GT(orders.size(), 1);
  EXPECT_THAT(orders, testing::Each(testing::UnorderedElementsAre('1', '2', '3')));
}

TEST_F(LoadingScreenTest, TheCancelButtonComesAfterItsDelayAndOnlyOnceForEachShowing) {
  Begin();
  Start(Loader().StartLoadingScene("B", true, cancel_));
  EXPECT_FALSE(OffersCancelAfter(3s));
  // A second call does not restart the delay: 3 s and 1.98 s fall just short of 5 s, and 20 ms
  // more reach it.
  Loader().ShowLoadingScreen("B", cancel_);
  EXPECT_FALSE(OffersCancelAfter(1980ms));
  EXPECT_TRUE(OffersCancelAfter(20ms));
  Client().Click("cancelButton");
  EXPECT_EQ(cancels_, 1);

  // The button has been used, so showing the screen again brings no second one. Only a new start
  // after the cancellation does.
  Loader().ShowLoadingScreen("B", cancel_);
  EXPECT_FALSE(OffersCancelAfter(6s));

  Run(Loader().CancelLoadingScene("B"));
  Start(Loader().StartLoadingScene("B", true, cancel_));
  EXPECT_TRUE(OffersCancelAfter(5s));
}

TEST_F(LoadingScreenTest, ShowingItWithoutAnActionCallsTheButtonOff) {
  Begin();
  Run(Loader().StartLoadingScene("B", true, cancel_));
  // The latest call decides, so its missing action withdraws the one given at the start.
  Loader().ShowLoadingScreen("B");
  EXPECT_FALSE(OffersCancelAfter(6s));
}

TEST_F(LoadingScreenTest, OnlyTheSceneThatWaitsShowsItAndOnlyThePresentOneHidesIt) {
  Begin();
  Start(Loader().StartLoadingScene("B", false));
  // A is not the scene being loaded, so this is ignored. B may show the screen, but can hide it
  // only after its activation.
  Loader().ShowLoadingScreen("A");
  EXPECT_FALSE(Client().IsShown("loadingScreen"));
  Loader().ShowLoadingScreen("B");
  Loader().HideLoadingScreen("B");
  Run(Loader().ActivateScene("B", false));
  EXPECT_TRUE(Client().IsShown("loadingScreen"));
  Loader().HideLoadingScreen("B");
  EXPECT_FALSE(Client().IsShown("loadingScreen"));
}

TEST_F(LoadingScreenTest, ScenesChangeAlsoWithoutOne) {
  // Without a canvas there is no place for the screen, yet the change goes through and one line is
  // logged.
  Write("scenes/LoadingScene.xml", "<scene><object/></scene>");
  Begin();
  Run(Loader().ActivateScene("B", true, cancel_));
  EXPECT_THAT(Client().Texts(), ElementsAre("scene B"));
  EXPECT_THAT(log_.Take(), ElementsAre("SceneLoader::PrepareLoadingScene: Couldn't find canvas in loading scene!"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
