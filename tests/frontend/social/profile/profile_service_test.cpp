/*
 * Checks the models and dialogs that the profile service makes for other screens: the two sides
 * before a battle, the profile dialog, the name plate and the sign of whose turn it is. Each
 * stream is recorded, fed through the fakes for inbox, customisations and backend, and judged by
 * its newest value. Settings may change while a recording runs, and the models then have to
 * follow.
 */
#include "frontend/social/profile/profile_service.h"

#include "frontend/battle/sequences/banners.h"
#include "frontend/battle/sequences/versus_sequence_model.h"
#include "frontend/events/seasons/season_fixture.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/profile/player_profile_screens.h"
#include "support/fake_battle_service.h"
#include "support/fake_customisations.h"
#include "support/fake_inbox.h"
#include "support/two_teams.h"

namespace OrvikGames::Tamsic {
namespace {

class ProfileServiceTest : public SeasonTest {
 protected:
  ProfileServiceTest() {
    Bind<IBattleService>(battles_);
    Bind<ICustomisationService>(customisations_);
    Bind<INotificationsService>(inbox_, NotificationInboxType::Player);
    Bind(screens_);
    seasons_.Inject(screens_);
    seasons_.Inject(service_);
  }

  FakeBattleService battles_;
  FakeCustomisations customisations_;
  FakeInbox inbox_;
  PlayerProfileScreens screens_;
  ProfileService service_;
};

TEST_F(ProfileServiceTest, WhoMeetsInABattleIsToldAgainWhenCardSleevesComeOrGo) {
  const auto battle = std::make_shared<BattleState>(TwoTeams());
  // The context is copied, changed and put in place before the service sees the battle, so the
  // very first model carries the avatar and the title.
  auto context = std::make_shared<BattleContext>(*battle->battle_context);
  context->team_data[0].customisations = {.avatar = "FOX", .card_sleeve = "MOONLIT"};
  context->team_data[1].custom_title = "Keeper of the Arena";
  battle->battle_context = context;
  const Recording models(service_.CreateVersusSequenceModel(battle));
  ASSERT_EQ(models.values.size(), 1u);
  EXPECT_EQ(models.values[0]->player_name_plate_model->avatar_id, "FOX");
  EXPECT_EQ(models.values[0]->enemy_name_plate_model->custom_title, "Keeper of the Arena");
  // MOONLIT is set above, but card sleeves are not enabled yet, so no asset is named.
  EXPECT_EQ(models.values[0]->player_deck.card_back_asset_id, "");
  EXPECT_TRUE(models.values[0]->player_goes_first);

  // The change of settings alone brings the second model; the battle is not handed over again. The
  // enemy has no sleeve and keeps an empty id.
  layers.SetOverrides({R"({"customisation":{"cardSleevesEnabled":true}})"});
  ASSERT_EQ(models.values.size(), 2u);
  EXPECT_EQ(models.values[1]->player_deck.card_back_asset_id, "MOONLIT");
  EXPECT_EQ(models.values[1]->enemy_deck.card_back_asset_id, "");

  // A battle state with nothing filled in still yields a model, with an empty name for the enemy.
  const Recording nobody(service_.CreateVersusSequenceModel(std::make_shared<BattleState>()));
  EXPECT_EQ(nobody.values[0]->enemy_name_plate_model->display_name, "");
}

TEST_F(ProfileServiceTest, OneProfileCanBeOpenedAboveAnother) {
  const Recording closed(service_.ShowPlayerProfile("you"));
  ASSERT_EQ(dialogs_.requests.size(), 1u);
  const ShowDialogParameters& parameters = dialogs_.requests[0]->parameters;
  EXPECT_EQ(parameters.content_scene_name, "PlayerProfile");
  // Profiles may lie on one another in the stack, while the same request may not wait twice in the
  // queue.
  EXPECT_TRUE(parameters.allow_duplicates_in_stack && !parameters.allow_duplicates_in_queue);
  EXPECT_TRUE(closed.values.empty());
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  EXPECT_EQ(closed.values.size(), 1u);
  EXPECT_TRUE(closed.is_completed);

  // A dialog turned away as a duplicate completes at once, so nobody waits for a closing that
  // cannot come.
  dialogs_.is_duplicate = true;
  EXPECT_TRUE(Recording(service_.ShowPlayerProfile("you")).is_completed);
}

TEST_F(ProfileServiceTest, ThePlateOfAnybodyTellsWhatWaitsForThePlayerIfAsked) {
  const struct {
    bool shows_ctas;
    int entries;
    std::map<CustomisationType, int> news;
    const char* badge;
  } cases[] = {{false, 7, {}, ""}, {true, 150, {}, "150"}, {true, 0, {{CustomisationType::Title, 2}}, "!"}, {true}};
  // Letters are counted without a cap, 150 as "150", while news without letters give "!". If CTAs
  // are not asked for, even 7 letters leave the text empty. The last case sets no badge, and its
  // null pointer is read as an empty text.
  for (const auto& [shows_ctas, entries, news, badge] : cases) {
    const Recording plates(service_.CreateNamePlateModel("you", shows_ctas));
    Last().Answer(R"({"displayName":"Brann"})");
    inbox_.entries.OnNext(entries);
    customisations_.news.OnNext(news);
    EXPECT_EQ(plates.values.back()->display_name, "Brann");
    EXPECT_EQ(plates.values.back()->cta_text, badge ? badge : "");
  }
}

TEST_F(ProfileServiceTest, WhoseTurnItIsCanBeSeenByHisPortrait) {
  const Recording turns(service_.CreateYourTurnModel("you"));
  Last().Answer(R"({"displayName":"Brann","customisation":{"avatar":"FOX","title":"BOLD"}})");
  ASSERT_EQ(turns.values.size(), 1u);
  const NamePlateModel& plate = *turns.values[0]->name_plate;
  // Joined into one text: the result is "FOX" just if name and title are both empty, although the
  // answer held both.
  EXPECT_EQ(plate.avatar_id + plate.display_name + plate.player_title, "FOX");
  EXPECT_FALSE(turns.values[0]->is_player);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
