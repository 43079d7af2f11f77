/*
 * Plays one long walk through the menu, a card, a pack reveal and a mock battle, and saves a
 * screenshot at each stop. The stops share one client, so each begins on the screen that the last
 * one left. The waits between the clicks are part of the result, since they choose the instant of
 * an animation that a picture shows.
 */
#include "api/records/card_data.h"
#include "api/records/player_events.h"
#include "engine/loop/clock.h"
#include "foundation/helpers/i_routine_runner.h"
#include "frontend/contracts/i_gacha_service.h"

#include "battle_walk_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// Leaves the pictures of the README in pictures/ beside the test's program, from where tools/pictures takes them.
class PicturesTest : public BattleWalkTest {
 protected:
  // A failed check for "busy" marks the test as failed, but the picture is still taken.
  void Take(const char* name) {
    EXPECT_FALSE(client_->IsShown("busy"));
    client_->Screenshot(Format("pictures/{0}.png", name));
  }

  void Award(const std::vector<std::string>& cards) {
    const Shared<const CardData> data = *PresentValue(client_->Get<GameStateRepository>().CardData());
    AwardItemsEvent event;
    // Cards are matched by name, so a name that no character carries adds nothing to the event and
    // raises no error here.
    for (const auto& [id, card] : data->characters) {
      if (std::ranges::count(cards, card->name)) event.awarded_items.push_back({.id = id, .quantity = 1});
    }
    client_->Get<IRoutineRunner>().StartRoutine(
        client_->Get<IGachaService>().RevealGachaPackContents(std::make_shared<AwardItemsEvent>(event)));
    client_->StepUntil([&] { return client_->IsShown("Gacha") && client_->IsUsable("card1/openButton"); });
    client_->StepFor(1s);
  }
};

TEST_F(PicturesTest, ShowTheMenuACardAPackAndABattle) {
  LaunchIntoMenu();
  client_->SetWindowSize({540, 960});
  client_->Find("local").SetActive(false);  // the name of the cluster
  client_->StepFor(5s);
  DeclineOffer();
  client_->StepFor(2s);
  Take("menu");

  client_->Click("tabs/MainCardsCollectionControl");
  client_->StepFor(1s);
  client_->Click("Captain Ilsabet");
  client_->StepFor(4s);
  Take("card");
  client_->Back();
  client_->StepFor(1s);

  Award({"Ysgra Worldkindler"});
  client_->Click("card1/openButton");
  client_->StepFor(1600ms);  // the back has turned away, and all around it flies up
  Take("pack");
  client_->StepFor(2s);
  client_->Click("dismissButton");
  client_->StepFor(1s);

  StartMockBattle("Moving cards");
  // The loop makes one choice after another until an attack is due; the work is done in its
  // header.
  for (AwaitChoice(); !MustAttack(); Choose()) {
  }
  client_->Get<Clock>().SetScale(1);
  client_->StepFor(1s);
  client_->Click("meleeAttackButton");
  client_->StepFor(600ms);
  client_->Click("meleeAttackButton");
  client_->StepFor(1600ms);  // the second card strikes
  Take("battle");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
