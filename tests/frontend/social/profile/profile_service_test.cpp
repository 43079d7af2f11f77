#include "frontend/social/profile/profile_service.h"

#include "frontend/battle/sequences/versus_sequence_model.h"
#include "frontend/social/profile/name_plate_model.h"
#include "support/fake_battle_service.h"
#include "support/game_state_test.h"
#include "support/recording.h"
#include "support/two_teams.h"

namespace OrvikGames::Tamsic {
namespace {

class ProfileServiceTest : public GameStateTest {
 protected:
  ProfileServiceTest() {
    Bind<IBattleService>(battles_);
    services.Inject(service_);
  }

  FakeBattleService battles_;
  ProfileService service_;
};

TEST_F(ProfileServiceTest, WhoMeetsInABattleIsToldAgainWhenCardSleevesComeOrGo) {
  const auto battle = std::make_shared<BattleState>(TwoTeams());
  auto context = std::make_shared<BattleContext>(*battle->battle_context);
  context->team_data[0].customisations = {.avatar = "FOX", .card_sleeve = "MOONLIT"};
  context->team_data[1].custom_title = "Keeper of the Arena";
  battle->battle_context = context;
  const Recording models(service_.CreateVersusSequenceModel(battle));
  ASSERT_EQ(models.values.size(), 1u);
  EXPECT_EQ(models.values[0]->player_name_plate_model->avatar_id, "FOX");
  EXPECT_EQ(models.values[0]->enemy_name_plate_model->custom_title, "Keeper of the Arena");
  EXPECT_EQ(models.values[0]->player_deck.card_back_asset_id, "");
  EXPECT_TRUE(models.values[0]->player_goes_first);

  layers.SetOverrides({R"({"customisation":{"cardSleevesEnabled":true}})"});
  ASSERT_EQ(models.values.size(), 2u);
  EXPECT_EQ(models.values[1]->player_deck.card_back_asset_id, "MOONLIT");
  EXPECT_EQ(models.values[1]->enemy_deck.card_back_asset_id, "");

  const Recording nobody(service_.CreateVersusSequenceModel(std::make_shared<BattleState>()));
  EXPECT_EQ(nobody.values[0]->enemy_name_plate_model->display_name, "");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
