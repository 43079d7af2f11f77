/*
 * Puts profile models on a staged scene and compares the texts that can then be read there. The
 * constructor sets up the installers and shows a small layout with fixed words such as "letters"
 * in its panels. Told hands a model to the view model, lets the client take one step and gives
 * back the texts, so a test needs to know no widget. Clicks go the other way, into the callbacks
 * that a test has put into its model.
 */
#include "engine/reactive/reactive.h"
#include "foundation/install.h"
#include "frontend/plates/install.h"
#include "frontend/social/inbox/install.h"
#include "frontend/social/profile/install.h"
#include "frontend/social/profile/player_profile_screen_view_model.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

using enum PlayerProfileScreenModel::LoadState;
using testing::ElementsAre;

// What a profile says, without its looks.
class PlayerProfileScreenTest : public StageTest {
 protected:
  PlayerProfileScreenTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.ComponentsOf(InstallControls);
      for (const auto install : {InstallInboxes, InstallPlates, InstallProfiles}) game.ComponentsOf(install);
      // The game gets a bare pointer, so silence_ stays the property of the test.
      game.Instance<IAudioService*>(&silence_);
    };
    Show(R"(
        <column name="profile"><InboxTabs/><PlayerProfileScreenViewModel/>
          <label name="loadingSpinner"><Text text="loading"/></label>
          <column name="contentContainer">
            <column name="tabsContainer">
              <button name="profileTab"/><button name="inboxTab"/>
              <object name="newMessagesCTA"><label name="newMessagesLabel"/></object>
            </column>
            <column name="profilePanel">
              <object name="rankIcon"><label name="rankLabel"/></object>
              <column name="honourRankIcon"><label name="honourRankTitle"/><label name="honourRankLabel"/></column>
              <button name="trophyTotalButton"><label name="trophyTotalLabel"/></button>
              <button name="editProfileButton"><label name="newCustomisationsCTA"><Text text="new"/></label></button>
              <label name="cardsDiscoveredLabel"/><label name="favouriteWarlordLabel"/>
            </column>
            <label name="inboxPanel"><Text text="letters"/></label>
          </column>
        </column>)");
  }

  std::vector<std::string> Told(const PlayerProfileScreenModel& model) {
    The<PlayerProfileScreenViewModel>("profile").SetModel(std::make_shared<PlayerProfileScreenModel>(model));
    Client().Step();
    std::vector<std::string> texts = Client().Texts();
    // Labels without a word are dropped, so a test lists just what a reader would see.
    std::erase(texts, "");
    return texts;
  }

  Silence silence_;
};

TEST_F(PlayerProfileScreenTest, AnotherPlayersShowsWhatHeHas) {
  EXPECT_THAT(Told({}), ElementsAre("loading"));
  PlayerProfileScreenModel model = {.load_state = Loaded, .basic_stats = {.cards_discovered = 5, .cards_total = 66}};
  // With nothing set but the state and the card counts, the rank reads "1", and "-" stands where a
  // favourite warlord is missing.
  EXPECT_THAT(Told(model), ElementsAre("1", "5/66", "-"));
  model.trophies = 6850;
  // The honour title and its number, "Glory" and "4", take the place of the plain rank "1" in the
  // texts.
  model.honour_rank = true;
  model.honour_rank_title = "Glory";
  model.basic_stats.honour_rank = 4;
  model.basic_stats.favourite_warlord = "WARLORD_OF_NO_TEXT";
  // The 7 turns up nowhere below, as this model sets neither is_player nor has_inbox.
  model.notification_count = 7;
  EXPECT_THAT(Told(model), ElementsAre("Glory", "4", "6,850", "5/66", "WARLORD_OF_NO_TEXT"));
}

TEST_F(PlayerProfileScreenTest, ThePlayersOwnHasTwoPages) {
  std::vector<ProfileTab> turned_to;
  int edits = 0;
  PlayerProfileScreenModel model = {.load_state = Loaded, .is_player = true, .has_inbox = true};
  model.new_customisations = true;
  model.on_edit_profile_clicked = [&] { ++edits; };
  model.on_tab_clicked = [&](ProfileTab tab) { turned_to.push_back(tab); };
  EXPECT_THAT(Told(model), ElementsAre("1", "new", "0/0", "-"));
  Client().Click("editProfileButton");
  EXPECT_EQ(edits, 1);

  model.current_tab = ProfileTab::Inbox;
  // 99 is the last count told exactly; 100 becomes "99+". With the inbox open the texts of the
  // profile panel are gone, and the badge and "letters" remain.
  for (const auto& [entries, badge] : {std::pair(99, "99"), {100, "99+"}}) {
    model.notification_count = entries;
    EXPECT_THAT(Told(model), ElementsAre(badge, "letters"));
  }
  Client().Click("profileTab");
  Client().Click("inboxTab");
  EXPECT_THAT(turned_to, ElementsAre(ProfileTab::Profile, ProfileTab::Inbox));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
